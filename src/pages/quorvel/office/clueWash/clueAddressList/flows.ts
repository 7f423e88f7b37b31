import type { ApiResponse } from '#api/client';
import { activateClue, allocateTestDriveTask, assignPotentialCustomer, type ClueWashRecord, saveClueFollow } from '#api/leads';
import { type EmployeeGroup, getDealerEmployeesNew } from '#api/lookups';
import { allocateGroupCarCustomers } from '#api/potential';
import { createTestDriveNew, updateTestDriveTask } from '#api/testDrives';
import type { Code } from '#services/codeDictionaries';
import type { PageName } from '#services/navigation/pageStack';

type FlowName = 'clueWash' | 'customerDetails' | 'testDrive' | 'testDriveReassign' | 'testDriveAdd' | 'addRecord';

/** The flow and its data. Each flow reads only some of the fields. */
export interface ClueAddressListParams {
  pageOfFrom: FlowName;
  /** The region whose stores are listed. Without a city the user's own stores are. */
  city?: Code;
  county?: Code;
  createPotentialCustomerData?: ClueWashRecord;
  /** The lead was invalid before. */
  activation?: boolean;
  /** In the flow "customerDetails" also several ids, joined by ",". */
  potentialCustomersId?: Code;
  allotType?: { type: Code; time: string };
  customerName?: string;
  mobilePhone?: string;
  taskId?: Code;
  /** The record to send, to which the employee is added. */
  data?: object;
}

type Received = Partial<ClueAddressListParams>;

/** The chosen employee, with the store and the day "YYYY-MM-DD" of a test drive. */
export interface Assignee {
  unionId: Code;
  userName: string;
  dealer: string;
  day: string;
}

export interface Flow {
  title: string;
  employees(dealerCodes: string): Promise<ApiResponse<EmployeeGroup[]>>;
  /** Can list the stores of another region, if the user's store allows that. */
  otherRegions?: boolean;
  /** Also asks for the day. */
  asksDay?: boolean;
  send(from: Received, to: Assignee): Promise<ApiResponse>;
  /** Shown after a success in place of the answer's text. */
  success?: string;
  refusal: 'warn' | 'error';
  /** The message if there is no answer, by default "网络异常". */
  failure?: string;
  /** The page about the record that is handed over. After a success it closes, too. */
  subject?: PageName;
  /** The lists below needn't reload. */
  quiet?: boolean;
}

const SALES = 'quorvel_clue_invite,sales_vehicle,sales_manager';
const FAILURE = '服务器内部错误';

const toConsultant = {
  title: '选择顾问',
  employees: (dealerCodes: string) => getDealerEmployeesNew(dealerCodes, SALES),
  refusal: 'error',
} as const;

const toDriver = {
  title: '选择试驾专员',
  employees: (dealerCodes: string) => getDealerEmployeesNew(dealerCodes, SALES, false, true),
  otherRegions: true,
  refusal: 'warn',
} as const;

const driver = ({ unionId, userName }: Assignee) => ({ driveAttachId: unionId, driveAttachName: userName });
const taskDate = ({ day }: Assignee) => `${day.replaceAll('-', '/')} 00:00`;

const flows: Record<FlowName, Flow> = {
  clueWash: {
    ...toConsultant,
    send: ({ activation, createPotentialCustomerData }, { unionId }) =>
      (activation ? activateClue : saveClueFollow)({ ...createPotentialCustomerData!, consultantId: unionId }),
    subject: 'ClueWashPage',
    quiet: true,
  },
  customerDetails: {
    ...toConsultant,
    subject: 'CustomerDetails',
    send: ({ potentialCustomersId = '', allotType }, { unionId, userName }) =>
      assignPotentialCustomer({
        potentialCustomersId,
        consultantId: unionId,
        consultantName: userName,
        transferInvitation: allotType?.type,
        invitationTime: allotType?.time,
      }),
  },
  testDrive: {
    ...toDriver,
    subject: 'CustomerDetails',
    asksDay: true,
    send: ({ customerName, mobilePhone, potentialCustomersId = '' }, to) =>
      allocateTestDriveTask({ customerName, mobilePhone, potentialCustomersId, ...driver(to), taskDate: taskDate(to) }),
  },
  testDriveReassign: {
    ...toDriver,
    send: ({ taskId }, to) => updateTestDriveTask({ taskId, ...driver(to) }),
    success: '操作成功',
    failure: FAILURE,
  },
  testDriveAdd: {
    ...toDriver,
    subject: 'AddTestDriveRecordPage',
    send: ({ data }, to) => createTestDriveNew({ ...data, ...driver(to), taskDate: taskDate(to), dealer: to.dealer }),
    success: '操作成功',
    failure: FAILURE,
  },
  addRecord: {
    ...toConsultant,
    subject: 'CustomerDetails',
    employees: dealerCodes => getDealerEmployeesNew(dealerCodes, 'GROUPCAR_CUSTOMER_CONSULTANT', false, false, 'ZT'),
    send: ({ data }, { unionId, userName }) => allocateGroupCarCustomers({ ...data, unionId, unionName: userName }),
    failure: FAILURE,
  },
};

/** A page that was opened by its address has no flow. It gets one whose requests the back end then refuses. */
export const flowOf = ({ pageOfFrom = 'customerDetails' }: Received): Flow => flows[pageOfFrom];
