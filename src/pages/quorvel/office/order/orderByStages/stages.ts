import type { InstalmentApplication } from '#api/contracts';
import type { OrderRowData } from '#components/orderRow';
import { type Code, sameCode } from '#services/codeDictionaries';

interface State {
  id: string;
  /** Colour of the state's name. */
  look: '' | 'good' | 'warn' | 'bad';
  /** How many steps have been reached. */
  reached: number;
}

const states: State[] = [
  { id: '00', look: 'bad', reached: 0 },
  { id: '01', look: 'warn', reached: 1 },
  { id: '02', look: 'bad', reached: 1 },
  { id: '03', look: 'good', reached: 2 },
  { id: '04', look: 'good', reached: 3 },
  { id: '05', look: '', reached: 4 },
  { id: '06', look: '', reached: 5 },
  { id: '09', look: 'bad', reached: 0 },
];

const stateOf = (status?: Code) => states.find(({ id }) => sameCode(status, id));

/** The dealer's next step: complete the contract or the web page, or upload the invoice. "done" if the invoice is there. */
export type Due = 'contract' | 'page' | 'invoice' | 'done';

function dueOf({ status, isBill }: InstalmentApplication): Due | undefined {
  if (sameCode(status, '06')) {
    return sameCode(isBill, '1') ? 'invoice' : sameCode(isBill, '2') ? 'done' : undefined;
  }
  return sameCode(status, '11') ? 'contract' : sameCode(status, '10') ? 'page' : undefined;
}

export interface ApplicationRow {
  application: InstalmentApplication;
  head: OrderRowData;
  look: State['look'];
  due?: Due;
  lender: string;
}

export function rowOf(application: InstalmentApplication): ApplicationRow {
  const { applicantName: cusName, applicantMobile: phone, vehicleModel: modelName, vin, status, platformType } = application;
  return {
    application, head: { cusName, phone, modelName, vin }, look: stateOf(status)?.look ?? '', due: dueOf(application),
    lender: sameCode(platformType, '1') ? 'GMAC' : '百信银行',
  };
}

export interface Step {
  label: string;
  picture: string;
  /** Shows an arrow to the next step. */
  over: boolean;
}

const steps = [['申请', 'first'], ['审批', 'second'], ['首付', 'third'], ['签约', 'fourth'], ['放款', 'fifth']];

export function stepsOf(status?: Code): Step[] {
  const reached = stateOf(status)?.reached ?? 0;
  return steps.map(([label, name], place) => {
    const look = place < reached ? '-active' : place === 1 && sameCode(status, '02') ? '-fail' : '';
    return { label, picture: `assets/sales-icon/stages/${name}${look}.png`, over: !!look };
  });
}

/** Whether the state has a name for the title. If the dealer has to do something, it has none. */
export const hasTitle = (status?: Code) => !!stateOf(status);
