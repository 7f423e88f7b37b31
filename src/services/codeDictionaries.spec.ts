import {
  ageBandOf, clueSourceLabel, clueValidityCode, clueValidityLabel, contactWayLabel, intentLevelLabel, satisfactionLabel, visitPurposeById,
} from './codeDictionaries';

it('takes a code as number and as text', () => {
  expect(intentLevelLabel(15191010)).toBe('H级');
  expect(intentLevelLabel('15191010')).toBe('H级');
  expect(visitPurposeById('-1')?.value).toBe('无效');
  expect(satisfactionLabel(0)).toBe('无法联系');
  expect(clueValidityLabel(70021005)).toBe('无效');
  expect(clueValidityCode('有效')).toBe('70021001');
});

it('returns what the pages expect for an unknown code', () => {
  expect(intentLevelLabel('015191010')).toBeUndefined();
  expect(visitPurposeById(3)).toBeUndefined();
  expect([satisfactionLabel('2'), satisfactionLabel(null), satisfactionLabel('')]).toEqual(['', '', '']);
  expect([clueSourceLabel(1), clueSourceLabel('')]).toEqual(['其他', '其他']);
  expect(contactWayLabel(6)).toBe(' ');
});

it.each([
  [3, '25岁以下'], [25, '25岁以下'], [25.5, ''], [26, '26-30岁'], ['45', '41-45岁'], [46, '46岁以上'], [99, '46岁以上'], [null, ''], ['', ''],
])('the age %s is in the band %s', (age, band) => {
  expect(ageBandOf(age)).toBe(band);
});
