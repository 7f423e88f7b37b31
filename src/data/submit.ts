import { inject, Injectable } from '@angular/core';
import { refuse } from '#api/answers';
import type { ApiResponse } from '#api/client';
import { LoadingService } from '#services/dialogs/loading';
import { toast } from '#services/dialogs/toast';

export interface SubmitOptions {
  /** What the indicator says. */
  busy?: string;
  /** How a refusal is told, if need be by its code. */
  refusal?: 'warn' | 'error' | ((code: number) => 'warn' | 'error');
  /** For how many milliseconds. */
  stay?: number;
  /** Its text also shows where the request client has shown a banner (codes 201 and 500). */
  always?: boolean;
  /** Told where there is no answer. */
  failure?: string;
  /** The code of a refusal that is answered like a success: the caller has a way on. */
  wayOn?: number;
}

let decided = 0;

/** How much the user has decided in this run of the app. Rows that were asked for before the last decision may no longer hold. */
export const decisions = () => decided;

/** For what the user decides in another way than by `Submit`. */
export const countDecision = () => void decided++;

/** Sends what the user has decided, behind the modal indicator. */
@Injectable({ providedIn: 'root' })
export class Submit {
  private readonly loading = inject(LoadingService);

  /** Answers only a success: a refusal or a failure is told here. */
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
