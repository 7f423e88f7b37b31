import type { ApiResponse } from '#api/client';
import type { DictOption } from '#api/lookups';
import { figure, whenNeeded } from '#data/figure';
import { pickOne } from '#services/dialogs/pickers';

/** Lets the user choose from the lists that a request answers, by their names. They are asked for again where they could not be had. */
export function dictionary<Name extends string>(request: () => Promise<ApiResponse<Record<Name, DictOption[]>>>) {
  const lists = figure(request);
  const needed = whenNeeded(lists);
  void lists.load();
  return async (name: Name, shown?: string): Promise<DictOption | undefined> => {
    const all = await needed();
    const entries = all?.[name] ?? [];
    return all && pickOne(entries, ({ codeCnDesc }) => codeCnDesc, entries.find(({ codeCnDesc }) => codeCnDesc === shown));
  };
}
