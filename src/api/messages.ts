import type { Code } from '#services/codeDictionaries';
import { decided, get, path, post } from './client';
import type { Page } from './records';

/** Community-app profile of a chat partner, who is given by the messaging id. */
export const getTtbUserInfo = (userIdStr: string) =>
  get<{ photo?: string; nickname: string }>('api/v1/ttb/user/info', { userIdStr });

export interface AddressBookEntry {
  unionId: Code;
  customerName?: string;
  dealerCode: string;
  mobilePhone: string;
  potentialCustomersId: Code;
}

export const getAddressBook = () => get<AddressBookEntry[]>('api/v1/address/book');

/** Times are epoch milliseconds; the record's format decides which options are set. */
export interface MessageOptions {
  createTime?: number;
  /** State of the work order or of the delivery task. */
  status?: Code;
  /** Number of the work order. */
  no?: string;
  note?: string;
  url?: string;
  workOrderType?: Code;
  workOrderName?: string;

  customerId?: Code;
  customerName?: string;
  customerTel?: string;
  customerLevel?: string;
  consultantName?: string;
  operatorName?: string;
  remark?: string;

  consignorName?: string;
  consignorTime?: number;
  receiveTime?: number;
  cancleTime?: number;
  salesName?: string;
  /** The customer's phone number in messages on delivery tasks. */
  mobilePhone?: string;
  reason?: string;

  month?: string;
  humanEffectLevel?: string;
  hint?: string;
}

export interface MessageRecord {
  messageFormat: number;
  messageTitle: string;
  messageDescription: string;
  /** Epoch milliseconds. */
  createdAt: number;
  options: MessageOptions;
}

/** Newest first; the first page is 0. */
export const searchMessageData = (messageType: Code, page: number, size: number) =>
  get<MessageRecord[]>(path`api/v1/message/searchData/${messageType}`, { page, size });

export const setMessagesRead = (messageType: Code) => get(path`api/v1/message/isRead/${messageType}`);

export interface UnifyFeedbackQuery {
  /** 2 on buying a car, 3 on using it. */
  category: 2 | 3;
  pageNo: number;
  pageSize: number;
  startDate: string;
  endDate: string;
  dealerCode: string;
  tel: string;
}

/** What a user of the community app has written to the store. */
export interface UnifyFeedback {
  unifyFeedbackId: Code;
  createDate: string;
  mobile: string;
  nickname: string;
  carTypeName: string;
  carStyleName: string;
  contents?: { content: string; imageList?: string[] | string }[];
  channelName: string;
  dealerName: string;
  followStatusName: string;
  lastModifyDate: string;
  firstResponseTimeDesc: string;
}

export const getUnifyFeedbackContentList = (query: UnifyFeedbackQuery) =>
  get<{ data: Page<UnifyFeedback> }>('api/v1/feedback/getUnifyFeedbackContentListByParam', query);

export interface FeedbackFollowRecord {
  createDate: string;
  createUserName: string;
  /** 1 the maker, 2 the customer, else the store. */
  followSourceType?: Code;
  content: string;
}

export const getFeedbackFollowRecords = (unifyFeedbackId: Code, dealerCode: string, tel: string) =>
  get<{ data: FeedbackFollowRecord[] }>('api/v1/feedback/getFollowRecords', { unifyFeedbackId, dealerCode, tel });

export const saveFeedbackFollowRecord = (unifyFeedbackId: Code, dealerCode: string, tel: string, content: string) =>
  decided(post('api/v1/feedback/saveFollowRecord', { unifyFeedbackId, dealerCode, tel, content }));

/** Marks the feedback of one kind as read. */
export const resetFeedbackUnRead = (feedbackType: Code) => get(path`/api/v1/feedback/resetUnRead/${feedbackType}`);
