import { ask } from '#services/dialogs/ask';
import type { PageStack, ParamsOf } from '#services/navigation/pageStack';

/**
 * After an order is saved: waits until the user has seen the message, and offers to choose a car if the order can get one. Returns whether
 * the user does.
 */
export async function offerCar(stack: PageStack, order?: ParamsOf<'ActualSalesInfoPage'>): Promise<boolean> {
  return (await stack.shown(1500)) && !!order && (await ask('是否配车？', { no: '否', yes: '是' }))
    && stack.push('ActualSalesInfoPage', { isCreateActualSales: true, ...order });
}
