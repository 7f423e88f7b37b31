import type { Code } from '#services/codeDictionaries';
import { apiClient, decided, get, path, post } from './client';
import type { Page, Rows } from './records';

/** Address of the picture of the user's community-app code; may be empty. */
export const getUserQrCode = () => get<string>('api/v1/user/info/qRCode');

/** Address of the picture of the user's code of the new brand; may be empty. */
export const getHengchuanCode = (phone: string) => get<string>(path`api/v1/hengchuan/code/getCode/${phone}`);

/** The user's enterprise-chat code, "0" of the first brand, "1" of the new one; no `data` without an account. */
export const getWeChatCode = (type: '0' | '1') => post<{ qrCode?: string } | null>('api/v1/person/weChatCode', { type });

export const getAllFreQues = (pagenum: number, pagesize: number, showstatus = 0) =>
  get<Page<{ id: Code; question: string }>>('api/v1/customervoice/getAllFreQues', { pagenum, pagesize, showstatus });

/** The answer to a frequent question. */
export const getFreQuesById = (id: Code) =>
  get<{ answer: string; imageaurls?: string[] }>('api/v1/customervoice/getFrenById', { id });

export interface QuestionBody {
  dealername: string;
  dealercode: string;
  name: string;
  position: string;
  phonenumber: string;
  questiontype: string;
  questiondes: string;
  /** Addresses of up to three pictures. */
  imageurl: string[];
  unionid: Code;
  deviceModel: string;
  appVersion: string;
}

export const insertQuestion = (body: QuestionBody) => decided(post('api/v1/customervoice/insertQuestion', body));

export interface QuestionsQuery {
  unionid?: Code;
  /** "1" waits for a reply, "0" has one; absent for both. */
  replystatus?: '0' | '1';
  pagenum: number;
  pagesize: number;
}

export interface FeedbackReply {
  avatar?: string;
  replyname: string;
  replycontent: string;
  replyImages?: string[];
  replytime: string;
}

/** What a user has written to the makers of the app. */
export interface FeedbackEntry {
  questiontype: string;
  questiondes: string;
  imageUrls?: string[];
  feedbacktime: string;
  dealername?: string;
  replyManagement?: FeedbackReply[];
}

/** The user's own feedback. */
export const getQuestions = (query: QuestionsQuery) => get<Page<FeedbackEntry>>('api/v1/customervoice/getQestions', query);

/** The feedback of all users. Nothing in the app calls it. */
export const getAllQuestions = (query: QuestionsQuery) => get<Page<FeedbackEntry>>('api/v1/customervoice/getAllQestions', query);

/** Feedback that has led to a change of the app. */
export const getAllOptimal = (query: { fixupwall: number; pagenum: number; pagesize: number }) =>
  get<Page<FeedbackEntry>>('api/v1/customervoice/getAllOptimal', query);

export const getFeedBackNumber = () => get<{ feedBackNumber: number }>('api/v1/customervoice/getFeedBackNumber');

export interface EnterpriseChatFriend {
  IMG_URL: string;
  CUSTOMER_NAME: string;
  MOBILE_PHONE: string;
  /** The customer's id. */
  USERID: Code;
  /** The friend's id. */
  EXTERNAL_USERID: string;
}

export const getUnboundingCusWechat = (unionId: Code, customerName: string | undefined, limit: number, offset: number) =>
  get<Rows<EnterpriseChatFriend>>('api/v1/weChat/getUnboundingCusWechat', { unionId, customerName, limit, offset });

export const getBindingCusWechat = (unionId: Code, customerName: string | undefined, limit: number, offset: number) =>
  get<Rows<EnterpriseChatFriend>>('api/v1/weChat/getBindingCusWechat', { unionId, customerName, limit, offset });

/** Binds a friend to a customer. */
export const bindCusWechat = (unionId: Code, userId: Code, externalUserid: string) =>
  decided(post('api/v1/weChat/bindingCusWechat', { unionId, userId, externalUserid }));

/** Has the back end fetch the user's friends from the enterprise chat. */
export const synchroWechat = (unionId: Code) => get('api/v1/weChat/synchroWechat', { unionId });

/** Marks the operation guide as read. */
export const clickGuideManual = () =>
  apiClient({ url: 'api/v1/menu/resource/guideManual/actions/click?parentId=0', method: 'put' });
