import { ask } from '#services/questions/ask';
import type { PageParams, PageStack } from '#services/ways/pageStack';

/** After a save: back, or, with an order that can be matched, on to its car; nothing once the user has gone on. */
export async function leadOn(stack: PageStack, toMatch?: PageParams): Promise<void> {
  await new Promise(resolve => setTimeout(resolve, 1500));
  if (!stack.onTop) {
    return;
  }
  if (toMatch && (await ask('是否配车？', { no: '否', yes: '是' }))) {
    await stack.push('ActualSalesInfoPage', { isCreateActualSales: true, ...toMatch });
  } else {
    await stack.back();
  }
}
