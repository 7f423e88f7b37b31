import { ClueValidity } from '#services/codes';
import { storedUnionId } from '#services/session/sessionStore';
import { formOf, isComplete, numberOf, shownRows, type WashForm, washRecordOf } from './wash';

const clue = {
  id: 7, customerName: '许诺', gender: 10021002, seriesId: 'brand', modelId: 'series', configId: 'model', configName: '岚风 舒适型',
  intentLevel: 15191001, cleanResult: '',
};
const form = (values: Partial<WashForm>): WashForm => ({ ...formOf(clue), ...values });
const outside = { invalidReason: '不在可售区域' };

it.each<[Partial<WashForm>, string, string]>([
  [{}, 'retainCapitalAddress', ''],
  [{ clean_result: ClueValidity.valid }, 'custm_level expectedNextDate retainCapitalAddress', 'custm_level followResult modelVal'],
  [{ clean_result: ClueValidity.pending }, 'nextDate retainCapitalAddress', ''],
  [{ clean_result: ClueValidity.invalid, invalidReason: '空号' }, 'invalidReason', 'invalidReason'],
  [{ clean_result: ClueValidity.invalid, ...outside }, 'invalidReason province', 'invalidReason province'],
  [{ clean_result: ClueValidity.valid, ...outside }, 'custm_level expectedNextDate retainCapitalAddress province', 'custm_level followResult modelVal'],
])('%j shows the rows "%s" and needs "%s"', (values, rows, needed) => {
  expect(Object.entries(shownRows(form(values))).filter(([, shown]) => shown).map(([row]) => row).join(' ')).toBe(rows);
  const full = form({ followResult: '周末到店', province: '无意向省市区', ...values });
  expect(isComplete(full)).toBe(!!values.clean_result);
  const fields = ['customerName', 'gender', 'custm_level', 'followResult', 'modelVal', 'invalidReason', 'province'];
  const missed = values.clean_result ? fields.filter(field => !isComplete({ ...full, [field]: '' })) : ['customerName', 'gender'];
  expect(missed.join(' ')).toBe(`customerName gender ${needed}`.trim());
});

it('sends the vehicle under its true names, the date that belongs to the result, and what an earlier result has left', () => {
  const filled = { nextDate: '2024-05-02', expectedNextDate: '2024-05-05', province: '东屿省', county: '不选择', ...outside };
  expect(washRecordOf(form({ ...filled, clean_result: ClueValidity.valid }), 7001)).toMatchObject({
    clueId: 7, brandId: 'brand', seriesId: 'series', modelId: 'model', level: 15191001, remark: '', consultantId: 7001,
    inviteInDate: '2024-05-05', reason: '70071008', intentionProvince: '东屿省', county: '不选择',
  });
  expect(washRecordOf(form({ ...filled, clean_result: ClueValidity.pending }), '').inviteInDate).toBe('2024-05-02');
});

it.each([['7001', 7001], ['1234567890123456789', '1234567890123456789'], ['', '']])('the user "%s" keeps the lead as %j', (stored, sent) => {
  localStorage.setItem('unionId', stored);
  expect(numberOf(storedUnionId())).toBe(sent);
  localStorage.clear();
});
