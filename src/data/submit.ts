import { inject, Injectable } from '@angular/core';
import { type RefusalOptions, refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';
import { unanswered } from '#services/http';

export interface SubmitOptions extends RefusalOptions {
  /** The text of the indicator. */
  busy?: string;
  /** The kind of message for a refusal. It may depend on the code. */
  refusal?: 'warn' | 'error' | ((code: number) => 'warn' | 'error');
  /** The message if there is no answer. */
  failure?: string;
  /** The code of a refusal that is returned like a success, since the caller handles it. */
  wayOn?: number;
  /**
   * Loads again what the page shows. It is called whatever comes back: the server may have acted although its answer was lost, and a
   * refusal may mean that somebody else has.
   */
  reload?: () => void;
}

/** Sends what the user has decided, or asked for. Meanwhile an indicator covers the app. */
@Injectable({ providedIn: 'root' })
export class Submit {
  private readonly loading = inject(LoadingService);

  /** Returns the answer if it is a success. Otherwise it shows a message and returns nothing. */
  async send<T>(request: Promise<ApiResponse<T>>, options: SubmitOptions = {}): Promise<ApiResponse<T> | undefined> {
    const { busy, refusal = 'error', failure = '网络异常', wayOn, reload, ...how } = options;
    const answer = await this.loading.during(request, busy).catch(unanswered);
    reload?.();
    if (answer?.code == null) {
      toast.error(failure);
      return undefined;
    }
    const kind = typeof refusal === 'function' ? refusal(answer.code) : refusal;
    return answer.code !== wayOn && refuse(answer, kind, how) ? undefined : answer;
  }
}
