import type { ApiResponse } from '#api/client';
import type { DictOption } from '#api/lookups';
import { figure, whenNeeded } from '#data/figure';
import { pickOne } from '#services/dialogs/pickers';

/** Loads lists of choices, and returns a function that lets the user choose from one of them. If they are missing, it loads them again. */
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
