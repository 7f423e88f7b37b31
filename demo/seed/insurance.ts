import type { InsuranceCompany } from '#api/insurance';
import { RenewFlag } from '#services/codes';
import { day } from '../clock.ts';
import type { Policy, Sale } from '../records.ts';
import { sales } from './sales.ts';

export const insuranceCompanies = ['海晏财险', '云岭财险', '安澜财险', '和润财险'].map((code_cn_desc, row): InsuranceCompany => ({
  code_id: 15_301_001 + row, code_cn_desc,
}));

/** The policy that is created, still without data, when a sale has passed the audit. */
export const waitingPolicy = ({ actualNo, store, consultant, customer, vin }: Sale): Policy => ({
  id: `P${actualNo}`, orderNo: actualNo, store, consultant, customer, vin, state: 'waiting',
});

/** Some policies lack the car, the company or the time of issue. Some times are in UTC with a "T", others in the stores' zone. */
export const policies = sales.filter(({ audit }) => audit === 'passed').map((sale, row): Policy => {
  const waiting = waitingPolicy(sale);
  const vin = row % 9 === 4 ? undefined : waiting.vin;
  if (row % 5 < 3) {
    return { ...waiting, vin };
  }
  if (row % 10 === 9) {
    return { ...waiting, vin, state: 'cancelled' };
  }
  const company = row % 4 === 3 ? undefined : insuranceCompanies[row % insuranceCompanies.length];
  const signedOn = day(-1 - (row % 20));
  return {
    ...waiting, vin, state: 'issued',
    record: {
      vin, renewFlag: row % 2 ? RenewFlag.first : String(RenewFlag.renewal), insainCompany: company?.code_id, insainCompanyName: company?.code_cn_desc,
      issueTime: row % 8 === 0 ? undefined : row % 2 ? `${signedOn}T16:30:00` : `${signedOn} 08:00:00`,
      ctpPolicyNo: `JQ${20260000 + row}`, ctpStartDate: `${day()} 00:00:00`, ctpEndDate: `${day(364)} 00:00:00`, ctpActualPremium: 950,
      ...(row % 3 && { bizPolicyNo: `SY${20260000 + row}`, bizStartDate: `${day()} 00:00:00`, bizEndDate: `${day(364)} 00:00:00`, bizActualPremium: 3280.5 }),
      totalPremium: row % 3 ? 4230.5 : 950,
    },
  };
});
