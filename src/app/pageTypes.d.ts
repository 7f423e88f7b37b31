import type { Type } from '@angular/core';
import type { modules } from './pages';

type Modules = typeof modules;
type PagesByName = {
  [Name in keyof Modules]: Awaited<ReturnType<Modules[Name]>> extends Record<Name, Type<infer Page>> ? Page : never;
};

/** Gives the page stack, which must not import pages, the types of all pages by name. */
declare module '#services/navigation/pageStack' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface Pages extends PagesByName {}
}
