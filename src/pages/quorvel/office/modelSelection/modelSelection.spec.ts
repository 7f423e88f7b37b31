import { TestBed } from '@angular/core/testing';
import { PageStack } from '#services/navigation/pageStack';
import { ModelSelectionPage } from './modelSelection';

const handBack = vi.fn();
const series = (name: string) => ({ seriesId: `id ${name}`, seriesCode: name, seriesName: name });
const varieties = [
  { varietyId: 1, varietyName: '别的品牌', seriesList: [series('别的')] },
  { varietyId: 2000000014, varietyName: '恒川', seriesList: [series('川行'), series('川曜')] },
  { varietyId: 2000000013, varietyName: '青岚', seriesList: [series('岚风'), series('岚影')] },
];
const models = (code: string) => ['舒适型', '豪华型'].map(type => ({ modelId: `${code} ${type}`, modelName: `${code} ${type}`, modelCode: type }));

beforeEach(() => localStorage.setItem('storeSelectInfo', '{"code":"S01"}'));
afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

/** The answers for the series in `held`, or for "brands", don't come until they are released. */
async function openPicker(params = {}, ...held: string[]) {
  const releases = new Map(held.map(code => [code, () => {}]));
  const failing = new Set<string>();
  const asked: string[] = [];
  const back = vi.fn();
  vi.stubGlobal('fetch', async (address: string) => {
    const code = address.endsWith('/series') ? 'brands' : (new URL(address, 'http://localhost').searchParams.get('seriseCode') ?? '');
    asked.push(code);
    await (releases.has(code) && new Promise<void>(resolve => releases.set(code, resolve)));
    if (failing.has(code)) {
      throw new Error('no network');
    }
    return new Response(JSON.stringify({ code: 200, data: code === 'brands' ? varieties : models(code) }));
  });
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: { params, handBack, back } }] });
  const fixture = TestBed.createComponent(ModelSelectionPage);
  const settle = async () => {
    await new Promise(resolve => setTimeout(resolve, 20));
    await fixture.whenStable();
  };
  await settle();
  return {
    asked,
    back,
    failing,
    release(code: string) {
      releases.get(code)!();
      return settle();
    },
    async tap(name: string) {
      const buttons: HTMLButtonElement[] = [...fixture.nativeElement.querySelectorAll('button')];
      buttons.find(({ textContent }) => textContent?.trim() === name)!.click();
      await settle();
    },
    leave() {
      fixture.componentInstance.ionViewWillLeave();
      return handBack.mock.lastCall![0];
    },
  };
}

it.each<[string, params: object, taps: string[], expected: string[]]>([
  ['the first series and its first model without a tap', {}, [], ['青岚', '岚风', '岚风 舒适型']],
  ['a series alone where that is wanted', { isNotInitModel: true }, [], ['青岚', '岚风', '']],
  ['the model that was tapped', { isNotInitModel: true }, ['岚影', '岚影 豪华型'], ['青岚', '岚影', '岚影 豪华型']],
  ['no model of an earlier series', { isNotInitModel: true }, ['岚风 豪华型', '岚影'], ['青岚', '岚影', '']],
  ['brand, series and model of the tab that is shown', {}, ['岚影', '恒川'], ['恒川', '川行', '川行 舒适型']],
  ['only the brand where it has no series', { isNotInitModel: true }, ['岚影', '新能源'], ['新能源', '', '']],
])('hands back %s', async (_what, params, taps, [varietyName, seriesName, modelName]) => {
  const picker = await openPicker(params);
  for (const name of [...taps, '保存']) {
    await picker.tap(name);
  }
  expect(picker.leave()).toMatchObject({ pageParams: '', from: 'modelSelect', carInfo: { varietyName, seriesName, modelName } });
  expect(picker.asked).not.toContain('');
});

it('drops the models of a series that is no longer chosen', async () => {
  const picker = await openPicker({}, '岚影');
  await picker.tap('岚影');
  await picker.tap('岚风');
  await picker.release('岚影');
  await picker.tap('保存');
  expect(picker.leave().carInfo).toMatchObject({ seriesName: '岚风', model: '岚风 舒适型' });
});

it.each<[string, params: object, awaited: string[], model: string]>([
  ['brands and models', {}, ['brands', '岚风'], '岚风 舒适型'],
  ['brands only, where a series alone is wanted', { isNotInitModel: true }, ['brands'], ''],
])('waits with "保存" for %s', async (_what, params, awaited, model) => {
  const picker = await openPicker(params, 'brands', '岚风');
  await picker.tap('保存');
  for (const code of awaited) {
    expect(picker.back).not.toHaveBeenCalled();
    await picker.release(code);
  }
  expect(picker.back).toHaveBeenCalledOnce();
  expect(picker.leave().carInfo).toMatchObject({ seriesName: '岚风', model });
});

it('waits no longer once another series is tapped', async () => {
  const picker = await openPicker({}, '岚影');
  await picker.tap('岚影');
  await picker.tap('保存');
  await picker.tap('岚风');
  await picker.release('岚影');
  expect(picker.back).not.toHaveBeenCalled();
  expect(picker.leave().carInfo).toBeUndefined();
});

it('leaves the opener its vehicle when no model can be had', async () => {
  const picker = await openPicker({}, '岚影');
  picker.failing.add('岚影');
  await picker.tap('岚影');
  await picker.tap('保存');
  await picker.release('岚影');
  await picker.tap('保存');
  expect(picker.back).not.toHaveBeenCalled();
  expect(picker.leave().carInfo).toBeUndefined();
});

it('hands back no vehicle when it is left without "保存"', async () => {
  const picker = await openPicker({ pageParams: 'fail' });
  await picker.tap('岚影');
  expect(picker.leave()).toEqual({ pageParams: 'fail', from: 'modelSelect', carInfo: undefined });
});
