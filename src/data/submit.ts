import { inject, Injectable } from '@angular/core';
import { refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';

export interface SubmitOptions {
  /** The text of the indicator. */
  busy?: string;
  /** The kind of message for a refusal. It may depend on the code. */
  refusal?: 'warn' | 'error' | ((code: number) => 'warn' | 'error');
  /** How long the message stays, in milliseconds. */
  stay?: number;
  /** Shows the text of a refusal even if the request client has already shown a banner (codes 201 and 500). */
  always?: boolean;
  /** The message if there is no answer. */
  failure?: string;
  /** The code of a refusal that is returned like a success, since the caller handles it. */
  wayOn?: number;
}

let decided = 0;

/** The number of the user's decisions since the app started. Rows that were requested before the last one may be outdated. */
export const decisions = () => decided;

/** Call this for decisions that aren't sent by `Submit`. */
export const countDecision = () => void decided++;

/** Sends the user's decisions. Meanwhile an indicator covers the app. */
@Injectable({ providedIn: 'root' })
export class Submit {
  private readonly loading = inject(LoadingService);

  /** Returns the answer if it is a success. Otherwise it shows a message and returns nothing. */
  async send<T>(request: Promise<ApiResponse<T>>, options: SubmitOptions = {}): Promise<ApiResponse<T> | undefined> {
    countDecision();
    const { busy, refusal = 'error', stay, always, failure = '网络异常', wayOn } = options;
    try {
      const answer = await this.loading.during(request, busy);
      const how = typeof refusal === 'function' ? refusal(answer.code) : refusal;
      return answer.code !== wayOn && refuse(answer, how, always, stay) ? undefined : answer;
    } catch {
      toast.error(failure);
      return undefined;
    }
  }
}
