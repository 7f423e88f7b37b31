/**
 * A request that brought no usable answer. It carries method, path and status only: it may reach the
 * error-reporting service, and queries, headers and bodies hold tokens and customer data. Phone numbers in the path are masked.
 */
export class RequestFailure extends Error {
  override readonly name = 'RequestFailure';
  readonly method: string;
  readonly path: string;
  /** The HTTP status; 0 when no answer came at all. */
  readonly status: number;

  constructor(message: string, method: string, url: string, status = 0) {
    super(message);
    this.method = method;
    this.path = new URL(url, location.href).pathname.replace(/\b1\d{10}\b/g, '***');
    this.status = status;
  }
}

/** For the `catch` of a request: no answer is `undefined`, while an error in the app's own code is reported. */
export function unanswered(failure: unknown): undefined {
  if (!(failure instanceof RequestFailure)) {
    reportError(failure);
  }
}

/** Message with which a search fails that a newer one has replaced. */
export const CANCELLED = '取消了';

/** Milliseconds for requests that show the indicator, since it would lock the app without an end. */
export const TIME_LIMIT = 30_000;

export interface PlainRequest {
  method?: string;
  headers?: Record<string, string>;
  /** A record is sent as JSON, a text or a form as it is. */
  body?: unknown;
  /** Milliseconds until the request fails; without it the request waits. */
  timeout?: number;
  signal?: AbortSignal;
}

/**
 * Sends a request and returns the record that answers it. Without a success status or a record it fails with a `RequestFailure`: a page
 * that a proxy or a firewall has sent isn't an answer.
 */
export async function send<T>(url: string, request: PlainRequest = {}): Promise<T> {
  const method = (request.method ?? 'get').toUpperCase();
  const { body, headers = {} } = request;
  const raw = body === undefined || typeof body === 'string' || body instanceof FormData;
  const end = new AbortController();
  const limit = request.timeout && setTimeout(() => end.abort(), request.timeout);
  request.signal?.addEventListener('abort', () => end.abort());
  let answer: Response;
  let text: string;
  try {
    answer = await fetch(url, {
      method,
      headers: raw ? headers : { 'Content-Type': 'application/json', ...headers },
      body: raw ? body : JSON.stringify(body),
      signal: end.signal,
      cache: 'no-store', // with its cache the browser would delay a request until an earlier one to the same address has ended
    });
    text = await answer.text();
  } catch {
    throw new RequestFailure(request.signal?.aborted ? CANCELLED : '网络异常', method, url);
  } finally {
    clearTimeout(limit);
  }
  if (!answer.ok) {
    throw new RequestFailure('请求失败', method, url, answer.status);
  }
  const record = parsed(text) as { code?: unknown } | undefined;
  if (Object(record) !== record) {
    throw new RequestFailure('没有有效的应答', method, url, answer.status);
  }
  if (typeof record?.code === 'string') {
    record.code = Number(record.code); // some endpoints send it as text
  }
  return record as T;
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** The body of a sign-on form post: every pair, the last one too, is followed by "&". */
export function formBody(fields: Record<string, string>): string {
  return Object.entries(fields)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}&`)
    .join('');
}
