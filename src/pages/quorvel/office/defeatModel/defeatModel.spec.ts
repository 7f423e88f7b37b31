import { TestBed } from '@angular/core/testing';
import { PageStack } from '#services/navigation/pageStack';
import { DefeatModelPage } from './defeatModel';

const competitors = [
  { compatibleBrand: '远澜', compatibleSeries: ['远一', '远二', '远三'] },
  { compatibleBrand: '驰越', compatibleSeries: ['驰一'] },
];

beforeEach(() => localStorage.setItem('storeSelectInfo', '{"code":"S01"}'));
afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

it.each<[data: object[], taps: string[], expected: string]>([
  [[], ['确定'], '-'],
  [competitors, [], ''],
  [competitors, ['确定'], '远澜-远一'],
  [competitors, ['远三', '确定'], '远澜-远三'],
  [competitors, ['远三', '驰越', '远澜', '确定'], '远澜-远一'],
])('of %o, the taps %o hand back "%s"', async (data, taps, defeatModel) => {
  const handBack = vi.fn();
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 200, data })));
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: { params: {}, handBack, back: vi.fn() } }] });
  const fixture = TestBed.createComponent(DefeatModelPage);
  await new Promise(resolve => setTimeout(resolve, 20));
  await fixture.whenStable();
  for (const name of taps) {
    const buttons: HTMLButtonElement[] = [...fixture.nativeElement.querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent === name)!.click();
    await fixture.whenStable();
  }
  fixture.componentInstance.ionViewWillLeave();
  expect(handBack).toHaveBeenCalledWith({ pageParams: '', from: 'modelSelect', defeatModel });
});
