import { inject, Injectable } from '@angular/core';
import { LoadingService } from '#services/questions/loading';
import { ToastService } from '#services/questions/toast';
import { refuse } from './answers';
import type { ApiResponse } from './client';

/** Sends what the user has decided, behind the modal indicator. */
@Injectable({ providedIn: 'root' })
export class Submit {
  private readonly loading = inject(LoadingService);
  private readonly toast = inject(ToastService);

  /** Answers only a success: a refusal or a failure is told here. */
  async send<T>(request: Promise<ApiResponse<T>>, busy?: string): Promise<ApiResponse<T> | undefined> {
    try {
      const answer = await this.loading.during(request, busy);
      return refuse(answer, 'error') ? undefined : answer;
    } catch {
      this.toast.error('网络异常');
      return undefined;
    }
  }
}
