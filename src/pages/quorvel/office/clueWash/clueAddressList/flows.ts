import type { ApiResponse } from '#api/client';
import { activateClue, allocateTestDriveTask, assignPotentialCustomer, type ClueWashRecord, saveClueFollow } from '#api/leads';
import { type EmployeeGroup, getDealerEmployeesNew } from '#api/lookups';
import { allocateGroupCarCustomers } from '#api/potential';
import { createTestDriveNew, updateTestDriveTask } from '#api/testDrives';
import type { Code } from '#services/codeDictionaries';
import type { PageName } from '#services/navigation/pageStack';

type FlowName = 'clueWash' | 'customerDetails' | 'testDrive' | 'testDriveReassign' | 'testDriveAdd' | 'addRecord';

/** The flow, and the fields that the flow reads. */
export interface ClueAddressListParams {
  pageOfFrom: FlowName;
  /** The region whose stores are listed; the user's own stores without a city. */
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
  /** The record to send, but for the employee. */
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
  /** The stores of another region can be listed, if the store allows it. */
  otherRegions?: boolean;
  /** The user chooses the day, too. */
  asksDay?: boolean;
  send(from: Received, to: Assignee): Promise<ApiResponse>;
  /** Stands in place of the answer's text. */
  success?: string;
  refusal: 'warn' | 'error';
  /** The message if there is no answer, by default "网络异常". */
  failure?: string;
  /** The page about what is handed over: it closes, too. */
  subject?: PageName;
  /** The lists below don't show what was handed over. */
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

/** A page that was opened by its address has no flow; the back end then refuses what it sends. */
export const flowOf = ({ pageOfFrom = 'customerDetails' }: Received): Flow => flows[pageOfFrom];
