import { isComplete, newPolicy, type PolicyForm, sentPolicy, shownPolicy } from './policy';

const policy: PolicyForm = {
  id: 'P1', vin: 'LV1', renewFlag: 15071001, insainCompany: 1, insainCompanyName: '海晏财险', issueTime: '2027-05-01', totalPremium: 0,
};

it.each<[string, PolicyForm, boolean]>([
  ['a premium of 0', {}, true],
  ['a VIN of blanks', { vin: '  ' }, false],
  ['an emptied premium', { totalPremium: null }, false],
  ['no company', { insainCompany: undefined }, false],
])('with %s', (_, change, complete) => {
  expect(isComplete({ ...policy, ...change })).toBe(complete);
});

it('sends what is filled, all days with the time of the save', () => {
  const form = { ...newPolicy({ id: 'P1', phone: '' }), ...policy, ctpStartDate: '2027-05-02', ctpActualPremium: null, bizPolicyNo: ' ' };
  expect(sentPolicy(form, { code: 'S01', name: '晴川店', level: '1' }, new Date(2027, 4, 1, 9, 5, 7))).toEqual({
    ...policy, issueTime: '2027-05-01 09:05:07', ctpStartDate: '2027-05-02 09:05:07', dealerCode: 'S01', dealerName: '晴川店', policyType: '15181001',
  });
});

it('shows served times as days in China', () => {
  expect(shownPolicy({ issueTime: '2027-05-01T16:30:00', ctpStartDate: '2027-05-01 08:00:00', ctpEndDate: null! })).toEqual({
    issueTime: '2027-05-02', ctpStartDate: '2027-05-01', ctpEndDate: null,
  });
});
