/*
 * Checks that a wrapped tap reports only a request's failure to the user, passes each failure on
 * to its caller, and is free again afterwards.
 */
import { RequestFailure } from '../http';
import { oneAtATime } from './oneAtATime';
import { toast } from './toast';

it('tells the user of a request without an answer, and then takes the next tap', async () => {
  const told = vi.spyOn(toast, 'error').mockReturnValue();
  const work = vi.fn(async () => {});
  const tap = oneAtATime(work);
  const failures = [new RequestFailure('', 'GET', '/api'), new Error('a fault of the app')];
  for (const failure of failures) {
    work.mockRejectedValueOnce(failure);
    await expect(tap()).rejects.toBe(failure);
  }
  expect(told.mock.calls).toEqual([['网络异常']]);
  // Two failed taps and one of this pair make three calls.
  await Promise.all([tap(), tap()]);
  expect(work).toHaveBeenCalledTimes(3);
});
