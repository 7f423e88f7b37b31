import { TestBed } from '@angular/core/testing';
import { PageStack } from '#services/navigation/pageStack';
import { ConsultantListPage } from './consultantList';

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

it.each([
  ['the picked ones in the order of the list', ['丙', '甲', '确认'], ['甲', '丙']],
  ['nobody after a reset', ['丙', '重置', '确认'], []],
  ['nobody without a confirmation', ['丙'], []],
])('hands back %s', async (_what, taps, expected) => {
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 200, data: ['甲', '乙', '丙'].map(userName => ({ userName })) })));
  const stack = { back: vi.fn(), handBack: vi.fn() };
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: stack }] });
  const fixture = TestBed.createComponent(ConsultantListPage);
  const buttons = () => [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
  await vi.waitFor(async () => {
    await fixture.whenStable();
    expect(buttons().some(({ textContent }) => textContent!.trim() === '丙')).toBe(true);
  });
  for (const tap of taps) {
    buttons().find(({ textContent }) => textContent!.trim() === tap)!.click();
    await fixture.whenStable();
  }
  fixture.componentInstance.ionViewWillLeave();
  const [[{ addConsultantList }]] = stack.handBack.mock.calls;
  expect(addConsultantList).toEqual(expected.map(userName => ({ userName, select: true, avatar: '' })));
});
