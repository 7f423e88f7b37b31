import { TestBed } from '@angular/core/testing';
import { LoadingService } from '#services/dialogs/loading';
import { Navigation } from '#services/navigation/navigation';
import { PageStack } from '#services/navigation/pageStack';
import { CustomerDetails } from './customerDetails';
import { HandOver } from './handOver';

function openCustomer() {
  const stack = { params: { userId: 7 } as object, handBack: vi.fn(), back: vi.fn(), push: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      { provide: HandOver, useValue: {} },
      { provide: PageStack, useValue: stack },
      { provide: Navigation, useValue: {} },
      { provide: LoadingService, useValue: { during: (work: unknown) => work } },
    ],
  });
  return { stack, page: TestBed.runInInjectionContext(() => new CustomerDetails()) };
}

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

it('tells the page below that the customer may have changed', () => {
  const { stack, page } = openCustomer();
  page['back']();
  expect(stack.handBack).toHaveBeenLastCalledWith({ needRefresh: true, id: 7, addRecordFlg: false });

  Object.assign(stack.params, { userId: undefined, addRecordFlg: true }); // what the form above has handed back
  page['back']();
  expect(stack.handBack).toHaveBeenLastCalledWith({ needRefresh: true, id: 7, addRecordFlg: true });
  expect(stack.back).toHaveBeenCalledTimes(2);
});

it.each([
  { customer: {}, orders: true, records: true },
  { customer: { IS_CONTINUE: 1 }, orders: true, records: false },
  { customer: { ORDER_CONTINUE: 1 }, orders: false, records: false },
])('opens no form that the newest record rules out: $customer', async ({ customer, orders, records }) => {
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 200, data: { POTENTIAL_CUSTOMERS_ID: 7, ...customer } })));
  const { stack, page } = openCustomer();
  await page['toAddRecord']();
  expect(stack.push).toHaveBeenCalledTimes(records ? 1 : 0);
  expect(!!(await page['newest']()).POTENTIAL_CUSTOMERS_ID).toBe(orders);
});
