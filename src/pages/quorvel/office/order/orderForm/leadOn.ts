import { ask } from '#services/dialogs/ask';
import type { PageStack, ParamsOf } from '#services/navigation/pageStack';

/** After a save: goes back or, for an order that can get a car, offers to choose it. Waits until the user sees the form. */
export async function leadOn(stack: PageStack, toMatch?: ParamsOf<'ActualSalesInfoPage'>): Promise<void> {
  await new Promise(resolve => setTimeout(resolve, 1500));
  if (toMatch && (await stack.shown()) && (await ask('是否配车？', { no: '否', yes: '是' }))) {
    await stack.push('ActualSalesInfoPage', { isCreateActualSales: true, ...toMatch });
  } else {
    await stack.closeAfter(0);
  }
}
