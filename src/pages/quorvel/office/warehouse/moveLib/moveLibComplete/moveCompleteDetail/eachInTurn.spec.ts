import { eachInTurn } from './eachInTurn';

it('goes on after a refusal, tells the last one, and sends again only what was not accepted', async () => {
  const outcomes: Record<string, unknown[]> = { a: [200], b: [409, 200], c: [new Error(), 200], d: [200] };
  const sent: string[] = [];
  let open = 0;
  const run = eachInTurn(async (row: string) => {
    expect(++open).toBe(1);
    sent.push(row);
    await Promise.resolve();
    open--;
    const outcome = outcomes[row].shift();
    if (outcome instanceof Error) {
      throw outcome;
    }
    return { code: outcome as number, msg: '仓库已满', data: null };
  });
  expect(await run(['a', 'b', 'c', 'd'])).toMatchObject({ msg: '网络异常' });
  expect(await run(['a', 'b', 'c', 'd'])).toMatchObject({ code: 200 });
  expect(sent.join('')).toBe('abcdbc');
});
