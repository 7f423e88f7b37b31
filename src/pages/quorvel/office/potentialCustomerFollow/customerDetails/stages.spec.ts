import { checkpointStates } from './stages';

it.each([
  [{ orderNumsFlag: true, heTongFlag: true }, [3, 3, 2, 1, 1]],
  [{ jiaoCheFlag: true }, [3, 3, 3, 3, 2]],
  [{ orderNumsFlag: true, peiCheFlag: false }, [2, 1, 1, 1, 1]],
  [{ factActionListTotalFlag: true }, undefined],
])('%j', (stage, states) => {
  expect(checkpointStates(stage)).toEqual(states);
});
