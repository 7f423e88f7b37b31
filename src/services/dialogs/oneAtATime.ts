import { RequestFailure } from '../http';
import { toast } from './toast';

/**
 * Wraps what a tap starts: further taps do nothing until it has ended. If a request brings no usable answer and `work` doesn't handle
 * that, the user is told here.
 */
export function oneAtATime<A extends unknown[]>(work: (...args: A) => Promise<void>): (...args: A) => Promise<void> {
  let busy = false;
  return async (...args) => {
    if (busy) {
      return;
    }
    busy = true;
    try {
      await work(...args);
    } catch (failure) {
      if (failure instanceof RequestFailure) {
        toast.error('网络异常');
      }
      throw failure;
    } finally {
      busy = false;
    }
  };
}

/** Wraps a tap that takes something away, so that the next one moves under the finger: the second half of a double tap does nothing. */
export function oneATap<A extends unknown[]>(work: (...args: A) => void): (...args: A) => Promise<void> {
  return oneAtATime(async (...args) => {
    work(...args);
    await new Promise(resolve => setTimeout(resolve, 400));
  });
}
