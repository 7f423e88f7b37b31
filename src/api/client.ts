import { phone } from '#platform/phone';
import { fakeToast } from '#services/dialogs/banner';
import { RequestFailure, send, TIME_LIMIT } from '#services/http';
import { restart } from '#services/restart';
import { clearSession, forThisUser, storedAccessToken, storedStore } from '#services/session/sessionStore';
import { appConfig } from '#settings/config';

/** The body of every answer of the back end; 200 is success. */
export interface ApiResponse<T = unknown> {
  code: number;
  msg: string;
  data: T;
}

export type Query = object;

export interface RequestDescription {
  /** Relative to the API root; build one that holds arguments with `path`. */
  url: string;
  method: string;
  params?: Query;
  data?: unknown;
  /** Only `Content-Type` and `searchType` have an effect. */
  headers?: Record<string, unknown>;
  /** Milliseconds after which a request of the stock pages fails; without it they wait. */
  timeout?: number;
}

/** Writes arguments into a path or a path's own query, each encoded as one URI component. */
export function path(texts: TemplateStringsArray, ...values: unknown[]): string {
  return String.raw({ raw: texts }, ...values.map(value => encodeURIComponent(String(value))));
}

/** Open searches by path, so that a newer one can cancel them. */
const searches = new Map<string, AbortController>();

/** Sends one request of the sales pages. */
export function apiClient<T = unknown>(request: RequestDescription): Promise<ApiResponse<T>> {
  const tag = appConfig.backend_test_tag ? localStorage.getItem('backendTestTag') : '';
  return exchange<T>({ ...request, timeout: TIME_LIMIT }, code => ({ dealerCode: code, 'backend-test-tag': tag ?? '' }), openSearch(request));
}

/** Sends one request of the vehicle-stock pages. */
export function warehouseClient<T = unknown>(request: RequestDescription): Promise<ApiResponse<T>> {
  return exchange<T>(request, code => ({ code, delearCode: code }));
}

export const get = <T>(url: string, params?: Query, headers?: RequestDescription['headers']) =>
  apiClient<T>({ url, method: 'get', params, headers });

export const post = <T>(url: string, data?: unknown, headers?: RequestDescription['headers']) =>
  apiClient<T>({ url, method: 'post', data, headers });

let decisions = 0;

/** The number of the user's decisions since the app started. Rows that were requested before the last one may be outdated. */
export const decisionCount = () => decisions;

/** Marks the request of a decision: whatever changes a record. It counts when it is sent and when it ends, since rows may load meanwhile. */
export function decided<T>(request: Promise<T>): Promise<T> {
  decisions++;
  return request.finally(() => void decisions++);
}

function openSearch({ url, headers }: RequestDescription): AbortSignal | undefined {
  if (!headers?.['searchType'] || !storedStore()) {
    return undefined;
  }
  const [key] = url.split('?');
  searches.get(key)?.abort();
  const search = new AbortController();
  searches.set(key, search);
  return search.signal;
}

async function exchange<T>(
  request: RequestDescription,
  ownHeaders: (storeCode: string) => Record<string, string>,
  signal?: AbortSignal,
): Promise<ApiResponse<T>> {
  const store = storedStore();
  if (!store) {
    throw new RequestFailure('未选择门店', request.method, request.url);
  }
  const token = storedAccessToken() ?? '';
  const contentType = request.headers?.['Content-Type'];
  const answer = await forThisUser(send<ApiResponse<T>>(address(request), {
    method: request.method,
    body: request.data,
    timeout: request.timeout,
    signal,
    headers: {
      Authorization: token,
      level: String(store.level ?? ''),
      'Access-Control-Allow-Origin': '*',
      version: localStorage.getItem('version') ?? '',
      ...ownHeaders(store.code),
      ...(contentType ? { 'Content-Type': String(contentType) } : {}),
    },
  }));
  if (answer.code !== 401 || storedAccessToken() === token) {
    react(answer); // a late 401 ends the session that it belongs to, not the next one
  }
  return answer;
}

function address({ url, params }: RequestDescription): string {
  const query = Object.entries(params ?? {})
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');
  const joint = !query ? '' : url.includes('?') ? '&' : '?';
  return appConfig.baseUrl.replace(/\/$/, '') + '/' + url.replace(/^\//, '') + joint + query;
}

/** Reacts to the codes that mean the same for all requests. */
function react({ code, msg }: ApiResponse): void {
  switch (code) {
    case 402:
      insistOnUpgrade();
      break;
    case 401:
      fakeToast('跳转重新登录...', 2000);
      clearSession();
      void restart();
      break;
    case 500:
      fakeToast('服务器开小差', 2000);
      break;
    case 201:
      fakeToast(msg, 2000);
      break;
  }
}

/** Covers the app until it is updated, since the server no longer supports this version. */
function insistOnUpgrade(): void {
  if (document.getElementById('alertFrame')) {
    return;
  }
  const layer = document.createElement('div');
  layer.id = 'alertFrame';
  const box = document.createElement('div');
  const confirm = document.createElement('button');
  confirm.textContent = '确认';
  confirm.onclick = () => phone.kind !== 'browser' && phone.outside.openInSystemBrowser(appConfig.downloadPage);
  box.append('发现新版本,是否立即升级？', confirm);
  layer.append(box);
  document.body.prepend(layer);
}
