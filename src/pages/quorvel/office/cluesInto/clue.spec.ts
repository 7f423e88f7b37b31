import { distributionOf } from './clue';

it.each([
  [{ saleMan: 7001, empMan: '林禾', custDistributionDateStr: '2024-05-02 10:00' }, '已分配(顾问:林禾 2024-05-02 10:00)'],
  [{ saleMan: 7001, custDistributionDateStr: '2024-05-02 10:00' }, '已分配(2024-05-02 10:00)'],
  [{ saleMan: 7001 }, '已分配'],
  [{ empMan: '林禾', custDistributionDateStr: '2024-05-02 10:00' }, '未分配(2024-05-02 10:00)'],
])('%j reads "%s"', (clue, text) => expect(distributionOf({ id: 1, ...clue })).toBe(text));
