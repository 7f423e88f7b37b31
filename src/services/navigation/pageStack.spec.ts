import { ElementRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonNav } from '@ionic/angular';
import { AngularDelegate } from '@ionic/angular/common';
import { type PageName, PageStack, type ParamsOf, type PlainPage } from './pageStack';
import { PageTable, StackHost } from './stackHost';

it('lets the compiler know what pages are opened with', () => {
  expectTypeOf<Extract<PlainPage, 'CustomerDetails' | 'OrderPage' | 'PhotographPage'>>().toEqualTypeOf<'OrderPage' | 'PhotographPage'>();
  expectTypeOf<{ userId: 1 }>().toExtend<ParamsOf<'CustomerDetails'>>();
  expectTypeOf<{ userId: 1 }>().not.toExtend<ParamsOf<'PhotographPage'>>();
  expectTypeOf<{ phone: '1' }>().not.toExtend<ParamsOf<'CustomerDetails'>>();
});

/** Creates a stack with these pages. Notifications have opened those with a star. */
function stackOf(...names: string[]): PageStack[] {
  const host = { pages: [] as PageStack[] } as StackHost;
  for (const name of names) {
    host.pages.push(new PageStack(host, {}, name.replace('*', '') as PageName, name.includes('*')));
  }
  return host.pages;
}

it('lets only the page that opened another one have its results', () => {
  const [form, notified, above] = stackOf('AddressList', 'CustomerDetails*', 'EditPotential');
  above.handBack({ needRefresh: true });
  notified.handBack({ id: 'another customer' });
  expect([form.params, notified.params]).toEqual([{}, { needRefresh: true }]);
});

it.each<[stack: string[], under: number | undefined]>([
  [['SOfficePage', 'ManageViewPage', 'PassengerFlowReception', 'FlowDetails', 'AddRecord'], 2],
  [['SOfficePage', 'PassengerFlowReception', 'AddressList'], undefined],
  [['SOfficePage', 'FlowDetails', 'FlowDetails*', 'AddRecord'], 1],
  [['SOfficePage', 'FlowDetails', 'PassengerFlowReception*', 'AddressList'], undefined],
  [['SOfficePage', 'FlowDetails', 'AddressList*'], undefined],
  [['FlowDetails', 'AddRecord'], -1],
])('finds the way back past the visit in %j', (names, under) => {
  expect(stackOf(...names).at(-1)!.positionUnder('FlowDetails')).toBe(under);
});

/** The host of a stack, and what creates its pages. */
function hostOf(nav: HTMLIonNavElement, delegate = {}): StackHost {
  return TestBed.configureTestingModule({
    providers: [
      StackHost, { provide: ElementRef, useValue: { nativeElement: nav } }, { provide: IonNav, useValue: {} },
      { provide: PageTable, useValue: { nameOf: () => 'OrderPage' } }, { provide: AngularDelegate, useValue: { create: () => delegate } },
    ],
  }).inject(StackHost);
}

it('a page that fails while it is created is not on the stack', async () => {
  const nav = document.createElement('ion-nav') as HTMLIonNavElement;
  const host = hostOf(nav, { attachViewToDom: () => Promise.reject(new Error('broken')) });
  await expect(nav.delegate!.attachViewToDom(nav, class {})).rejects.toThrow('broken');
  expect([host.top, host.depth()]).toEqual([undefined, 0]);
});

it('a saved page takes the dialogs above it along, but not the question whether to leave it', async () => {
  const nav = document.createElement('ion-nav') as HTMLIonNavElement;
  const dialog = Object.assign(document.createElement('ion-alert'), { dismiss: vi.fn(async () => true) });
  document.body.append(nav, dialog);
  const host = hostOf(nav);
  const page = new PageStack(host, {});
  host.pages.push(page);
  page.rest();
  const answers: ((leave: boolean) => void)[] = [];
  page.guard(() => new Promise(resolve => answers.push(resolve)));
  void host.back();
  void page.closeAfter(0);
  await new Promise(done => setTimeout(done));
  expect(dialog.dismiss).not.toHaveBeenCalled();
  answers[0](false);
  await new Promise(done => setTimeout(done));
  expect(dialog.dismiss).toHaveBeenCalledOnce();
  nav.remove();
  dialog.remove();
});
