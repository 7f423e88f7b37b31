import { ErrorHandler, Injectable } from '@angular/core';
import { appConfig } from '#settings/config';
import { RequestFailure } from './http';

let release: string | undefined;

/** From this call on errors are sent to the error reports, under this name of the release. */
export function startErrorReports(name: string): void {
  release = name;
}

function capture(error: unknown): void {
  if (!release) {
    return;
  }
  const address = new URL(appConfig.errorReportAddress);
  const key = address.username;
  address.username = '';
  const { code, msg } = Object(error) as { code?: unknown; msg?: unknown };
  const { name, message, stack } = error instanceof Error ? error : new Error(code ? `${code} ${msg}` : String(error));
  const request = error instanceof RequestFailure ? { method: error.method, path: error.path, status: error.status } : undefined;
  void fetch(address, {
    method: 'post',
    headers: { 'Content-Type': 'application/json', 'X-Project-Key': key },
    body: JSON.stringify({ release, name, message, stack, request }),
    keepalive: true,
  }).catch(() => undefined);
}

/** Writes every uncaught error to the console and hands it to the error reports. */
@Injectable()
export class ReportingErrorHandler extends ErrorHandler {
  override handleError(error: unknown): void {
    super.handleError(error);
    try {
      const { rejection, ngOriginalError } = (error ?? {}) as { rejection?: unknown; ngOriginalError?: unknown };
      capture(rejection ?? ngOriginalError ?? error);
    } catch (failure) {
      console.error(failure);
    }
  }
}
