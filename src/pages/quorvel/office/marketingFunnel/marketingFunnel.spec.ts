import { TestBed } from '@angular/core/testing';
import { LoadingService } from '#services/dialogs/loading';
import { PageStack } from '#services/navigation/pageStack';
import { MarketingFunnelPage } from './marketingFunnel';

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

it('keeps the rates, over empty bars, where the funnel could not be had again', async () => {
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  const answers = [{ code: 200, data: { clueNum: 20, clueEffectiveRate: 0.35 } }, { code: 400 }];
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify(answers.shift())));
  TestBed.configureTestingModule({ providers: [LoadingService, PageStack].map(provide => ({ provide, useValue: {} })) });
  const fixture = TestBed.createComponent(MarketingFunnelPage);
  const first = (part: string) => (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(`funnel-figure ${part}`)!;
  const shown = async () => {
    await fixture.whenStable();
    return [first('.bar').style.width, first('b').textContent];
  };
  fixture.componentInstance.ionViewWillEnter();
  await vi.waitFor(async () => expect(await shown()).toEqual(['100%', '35%']));

  expect(await new Promise(complete => void fixture.componentInstance.refresh({ complete }))).toBe(false);
  expect(await shown()).toEqual(['0%', '35%']);
});
