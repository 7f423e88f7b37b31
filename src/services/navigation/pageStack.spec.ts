import { PageStack, type ParamsOf, type PlainPage, type StackHost } from './pageStack';

it('lets the compiler know what pages are opened with', () => {
  expectTypeOf<Extract<PlainPage, 'CustomerDetails' | 'OrderPage' | 'PhotographPage'>>().toEqualTypeOf<'OrderPage' | 'PhotographPage'>();
  expectTypeOf<{ userId: 1 }>().toExtend<ParamsOf<'CustomerDetails'>>();
  expectTypeOf<{ userId: 1 }>().not.toExtend<ParamsOf<'PhotographPage'>>();
  expectTypeOf<{ phone: '1' }>().not.toExtend<ParamsOf<'CustomerDetails'>>();
});

it('keeps what a notification\'s page hands back from the page that it covers', () => {
  const host = { pages: [] as PageStack[] } as StackHost;
  const params = { id: 'visit' };
  const [, opened, notified] = [params, {}, {}].map(given => host.pages[host.pages.push(new PageStack(host, given)) - 1]);
  notified.startsFlow = true;
  notified.handBack({ id: 'other customer' });
  expect(opened.params).toEqual({});
  opened.handBack({ id: 'chosen' });
  expect(params).toEqual({ id: 'chosen' });
});
