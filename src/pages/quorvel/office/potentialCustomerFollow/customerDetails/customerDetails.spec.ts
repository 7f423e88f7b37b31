import { TestBed } from '@angular/core/testing';
import { Navigation } from '#services/ways/navigation';
import { PageStack } from '#services/ways/pageStack';
import { CustomerDetails } from './customerDetails';
import { HandOver } from './handOver';

it('tells the page below that the customer may have changed', () => {
  const stack = { params: { userId: 7 } as object, handBack: vi.fn(), back: vi.fn() };
  TestBed.configureTestingModule({
    providers: [{ provide: HandOver, useValue: {} }, { provide: PageStack, useValue: stack }, { provide: Navigation, useValue: {} }],
  });
  const page = TestBed.runInInjectionContext(() => new CustomerDetails());
  page['back']();
  expect(stack.handBack).toHaveBeenLastCalledWith({ needRefresh: true, id: 7, addRecordFlg: false });

  Object.assign(stack.params, { userId: undefined, addRecordFlg: true }); // what the form above has handed back
  page['back']();
  expect(stack.handBack).toHaveBeenLastCalledWith({ needRefresh: true, id: 7, addRecordFlg: true });
  expect(stack.back).toHaveBeenCalledTimes(2);
});
