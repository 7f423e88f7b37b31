import { closeTopLayer } from '#platform/layers';
import { Phone, usePhone } from '#platform/phone';
import { openPage } from './openPage';

const hear: Record<string, () => void> = {};
const run = vi.fn<(script: string) => void>();
const close = vi.fn();
const open = vi.fn(() => ({
  run,
  close,
  onExit: () => {},
  onLoad: (loaded: () => void) => (hear['load'] = loaded),
  onMessage: (received: () => void) => (hear['message'] = received),
}));
const take = vi.fn<() => Promise<string | undefined>>();

beforeEach(() => {
  vi.clearAllMocks();
  usePhone({ kind: 'ios', outside: { open }, camera: { take, scan: take } } as unknown as Phone);
});

it('opens http(s) addresses only, and those once for two taps', () => {
  ['javascript:alert(1)', 'file:///etc/passwd', 'ttb://store', ' https://a.example', ''].forEach(url => openPage(url));
  expect(open).not.toHaveBeenCalled();
  openPage('https://a.example/');
  openPage('https://a.example/');
  expect(open).toHaveBeenCalledExactlyOnceWith('https://a.example/', expect.stringContaining('closebuttoncaption=关闭'));
  openPage('https://b.example/', { white: true });
  expect(open).toHaveBeenLastCalledWith('https://b.example/', expect.stringMatching(/关闭.*,toolbarcolor=#ffffff$/));
});

it('hands what the user took to the page as data, never as code', async () => {
  take.mockResolvedValueOnce('")||evil("');
  openPage('https://a.example/', { bridge: 'scanner' });
  hear['message']();
  await vi.waitFor(() => expect(run).toHaveBeenCalled());
  const getMes = vi.fn();
  new Function('getMes', run.mock.calls[0][0])(getMes);
  expect(getMes).toHaveBeenCalledWith({ text: '")||evil("' });
});

it('lends the camera to each page that loads and leaves it without an answer when nothing is taken', async () => {
  openPage('https://b.example/', { bridge: 'camera' });
  hear['load']();
  hear['load']();
  expect(run).toHaveBeenCalledTimes(2);
  take.mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error('denied'));
  hear['message']();
  hear['message']();
  await new Promise(resolve => setTimeout(resolve));
  expect(take).toHaveBeenCalledTimes(2);
  expect(run).toHaveBeenCalledTimes(2);
});

it('closes with everything else that lies over the app', () => {
  while (closeTopLayer());
  close.mockClear();
  openPage('https://c.example/');
  expect(closeTopLayer()).toBe(true);
  expect(close).toHaveBeenCalledOnce();
});
