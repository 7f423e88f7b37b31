import { TestBed } from '@angular/core/testing';
import { AppEvents } from '../events';
import { RefreshTokenProvider } from './refreshToken';

const now = 1_800_000_000;
const requests = vi.fn<typeof fetch>();
const toSignIn = vi.fn();

const tokenWith = (claims: object) => `x.${btoa(JSON.stringify(claims))}.x`;
const settle = () => vi.advanceTimersByTimeAsync(0);

function signIn(secondsLeft: number): void {
  localStorage.setItem('access_token', tokenWith({ unionId: 7001, exp: now + secondsLeft }));
  localStorage.setItem('refresh_token', 'first');
  localStorage.setItem('menu', '{}');
  sessionStorage.setItem('orderAgreement', '{}');
}

function refresh(): void {
  TestBed.inject(RefreshTokenProvider).refreshToken();
}

beforeEach(() => {
  vi.useFakeTimers({ now: now * 1000 });
  vi.stubGlobal('fetch', requests.mockReset());
  toSignIn.mockReset();
  TestBed.runInInjectionContext(() => TestBed.inject(AppEvents).on('loginRoot', toSignIn));
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  localStorage.clear();
});

it.each([
  { left: 10_801, sent: 0, ended: 0 },
  { left: 10_800, sent: 1, ended: 0 },
  { left: 0, sent: 1, ended: 0 },
  { left: -1, sent: 0, ended: 1 },
])('with $left s left sends $sent requests and ends $ended sessions', async ({ left, sent, ended }) => {
  requests.mockResolvedValue(new Response('{}'));
  signIn(left);
  refresh();
  await settle();
  expect(requests).toHaveBeenCalledTimes(sent);
  expect(toSignIn).toHaveBeenCalledTimes(ended);
  expect([localStorage.getItem('menu'), sessionStorage.getItem('orderAgreement')]).toEqual(ended ? [null, null] : ['{}', '{}']);
});

it('keeps every digit of a long user id', () => {
  localStorage.setItem('access_token', `x.${btoa(`{"unionId":12345678901234567,"exp":${now + 20_000}}`)}.x`);
  refresh();
  expect(localStorage.getItem('unionId')).toBe('12345678901234567');
});

it('treats a stored token that is none as missing', () => {
  localStorage.setItem('access_token', 'no token');
  refresh();
  expect(toSignIn).toHaveBeenCalledOnce();
  expect(localStorage.getItem('access_token')).toBeNull();
});

it.each([
  { answer: { access_token: 'new', refresh_token: 'second' }, kept: ['new', 'second'] },
  { answer: { access_token: 'new' }, kept: ['new', 'first'] },
])('stores $answer', async ({ answer, kept }) => {
  requests.mockResolvedValue(new Response(JSON.stringify(answer)));
  signIn(60);
  refresh();
  refresh(); // while the first is on its way: the server may take a refresh token only once
  await settle();
  expect(requests).toHaveBeenCalledOnce();
  expect([localStorage.getItem('access_token'), localStorage.getItem('refresh_token')]).toEqual(kept);
});

it.each([
  { name: 'refused', answer: async () => new Response('', { status: 400 }), sentToSignIn: 1 },
  { name: 'met by a fault of the server', answer: async () => new Response('', { status: 503 }), sentToSignIn: 0 },
  { name: 'without any answer', answer: () => Promise.reject(new TypeError()), sentToSignIn: 0 },
])('keeps the session when the refresh is $name', async ({ answer, sentToSignIn }) => {
  requests.mockImplementation(answer);
  signIn(60);
  refresh();
  await settle();
  expect(toSignIn).toHaveBeenCalledTimes(sentToSignIn);
  expect(localStorage.getItem('menu')).toBe('{}');
});

it.each([
  { name: 'answer', response: new Response('{"access_token":"old","refresh_token":"old"}') },
  { name: 'refusal', response: new Response('', { status: 400 }) },
])('ignores an $name that belongs to an earlier session', async ({ response }) => {
  let answer: (response: Response) => void = () => undefined;
  requests.mockReturnValue(new Promise(resolve => (answer = resolve)));
  signIn(60);
  refresh();
  localStorage.setItem('access_token', 'of the next user');
  localStorage.setItem('refresh_token', 'of the next user');
  answer(response);
  await settle();
  expect(localStorage.getItem('access_token')).toBe('of the next user');
  expect(toSignIn).not.toHaveBeenCalled();
});
