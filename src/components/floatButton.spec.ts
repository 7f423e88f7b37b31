import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Phone, usePhone } from '#platform/phone';
import { LoadingService } from '#services/dialogs/loading';
import { PageStack } from '#services/navigation/pageStack';
import { FloatButton, InsuranceFloatButton } from './floatButton';

const push = vi.fn();
const open = vi.fn();
const requests = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  usePhone({ kind: 'android', outside: { open } } as unknown as Phone);
  requests.mockImplementation(async () => new Response('{"code":200,"data":{"accessToken":"a+b"}}'));
  vi.stubGlobal('fetch', requests);
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  const loading = { during: (work: unknown) => work };
  TestBed.configureTestingModule({ providers: [{ provide: PageStack, useValue: { push } }, { provide: LoadingService, useValue: loading }] });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  localStorage.clear();
});

async function tap(fixture: ComponentFixture<unknown>, selector: string): Promise<void> {
  fixture.nativeElement.querySelector(selector).click();
  await vi.advanceTimersByTimeAsync(100);
  fixture.detectChanges();
}

async function opened(type: typeof FloatButton | typeof InsuranceFloatButton): Promise<ComponentFixture<unknown>> {
  const fixture = TestBed.createComponent<unknown>(type);
  fixture.detectChanges();
  await tap(fixture, '.handle');
  return fixture;
}

it('closes the feedback button for good without opening the wall', async () => {
  await tap(await opened(FloatButton), '.close');
  expect(push).not.toHaveBeenCalled();
  expect(localStorage.getItem('floatBtnFlag')).toBe('close');
});

it('hands over to the insurance partner at most once in two seconds, however late the token comes', async () => {
  const fixture = await opened(InsuranceFloatButton);
  await tap(fixture, '.open');
  await tap(fixture, '.open');
  expect(requests).toHaveBeenCalledTimes(1);
  expect(open.mock.calls[0][0]).toMatch(/\/partner-test\/salesHelper\/index\.html#\/salesHelper\/fuzzyQuote\?token=a%2Bb$/);
  await vi.advanceTimersByTimeAsync(2000);
  await tap(fixture, '.open');
  expect(requests).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(2000);
  let answer = () => {};
  requests.mockImplementation(() => new Promise(resolve => (answer = () => resolve(new Response('{"code":200,"data":{"accessToken":"a"}}')))));
  await tap(fixture, '.open');
  await vi.advanceTimersByTimeAsync(2000);
  await tap(fixture, '.open');
  answer();
  await tap(fixture, '.close');
  expect([requests.mock.calls.length, open.mock.calls.length]).toEqual([3, 3]);
});

it('keeps a dragged handle within the page', async () => {
  const fixture = TestBed.createComponent(FloatButton);
  fixture.detectChanges();
  const handle = fixture.nativeElement.querySelector('.handle');
  const place = { offsetTop: 300, offsetHeight: 40, offsetParent: { clientHeight: 800 }, setPointerCapture() {}, hasPointerCapture: () => true };
  Object.entries(place).forEach(([name, value]) => Object.defineProperty(handle, name, { value }));
  const drag = async (type: string, clientY: number) => {
    handle.dispatchEvent(new MouseEvent(type, { clientY }));
    await vi.advanceTimersByTimeAsync(100);
    fixture.detectChanges();
    return handle.style.top;
  };
  await drag('pointerdown', 310);
  expect([await drag('pointermove', 360), await drag('pointermove', -50), await drag('pointermove', 900)]).toEqual(['350px', '0px', '760px']);
});
