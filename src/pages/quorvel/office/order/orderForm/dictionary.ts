import { inject } from '@angular/core';
import type { DictOption } from '#api/lookups';
import type { ApiResponse } from '#api/shared/client';
import { figure } from '#api/shared/figure';
import { LoadingService } from '#services/questions/loading';
import { pickOne } from '#services/questions/pickers';
import { ToastService } from '#services/questions/toast';

/** Lets the user choose from the lists that a request answers, by their names. They are asked for again where they could not be had. */
export function dictionary<Name extends string>(request: () => Promise<ApiResponse<Record<Name, DictOption[]>>>) {
  const loading = inject(LoadingService);
  const toast = inject(ToastService);
  const lists = figure(request);
  void lists.load();
  return async (name: Name, shown?: string): Promise<DictOption | undefined> => {
    if (!lists()) {
      await loading.during(lists.load(), '');
    }
    if (lists.failed()) {
      toast.error('网络异常');
      return undefined;
    }
    const entries = lists()?.[name] ?? [];
    return pickOne(entries, ({ codeCnDesc }) => codeCnDesc, entries.find(({ codeCnDesc }) => codeCnDesc === shown));
  };
}
