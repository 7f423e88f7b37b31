/*
 * Serves the system and business messages, the feedback customers give to a store, and the names
 * and contacts the chat tab needs. Messages are stored as a type and a format number and get their
 * wording only when they are served. Feedback is stored with its replies, from which its status is
 * derived on each request, so saving a reply is enough to make it answered. Access differs:
 * messages are picked by the user's unionId, feedback by a store that has to pass ownStore.
 */
import type { MessageRecord, UnifyFeedback } from '#api/messages';
import { MessageType, PotentialStatus } from '#services/codes';
import { refuse, type Api, type Ask } from '../api.ts';
import { partners } from '../chats.ts';
import { epochOf, now } from '../clock.ts';
import { pageOf } from '../paging.ts';
import type { Feedback, Message } from '../records.ts';
import { ownStore } from '../stockScope.ts';
import type { World } from '../world.ts';

/**
 * Title and text by message type, then by format. served looks them up without a fallback, so a
 * new format needs its entry here before a message uses it.
 */
const titles: Record<string, Record<number, [title: string, text: string]>> = {
  [MessageType.system]: {
    1: ['工单提醒', '您有一张工单，请及时处理'],
    2: ['潜客调拨', '有一位潜客调拨给您，请及时跟进'],
    3: ['战败申请', '有一位潜客申请战败，请审核'],
    4: ['战败驳回', '战败申请未通过，请继续跟进'],
    5: ['实销申请', '有一笔实销待您审核'],
    6: ['实销审核', '您提交的实销已审核通过'],
    7: ['交车任务', '交车任务有新的进展'],
  },
  [MessageType.business]: {
    1: ['工单通知', '厂家下发了新的工单，请在规定时间内完成并提交'],
    11: ['人效评估', '您的月度人效评估已发布'],
    12: ['人效评估', '门店的月度人效评估已发布'],
  },
};

/**
 * The feedback categories that can be requested; others are refused with 400.
 */
const categories: Record<string, string> = { 2: MessageType.buyingFeedback, 3: MessageType.usingFeedback };

/**
 * Compares times as text, which needs values whose alphabetical order is their order in time.
 */
const newestFirst = (a: { createdAt: string }, b: { createdAt: string }) => b.createdAt.localeCompare(a.createdAt);

/** Everything on the chat tab except the private chats. */
export function messages(api: Api, world: World) {
  // Stored links lack the host, so the origin of the current request is put in front. Without
  // options the answer has null.
  const served = ({ type, format, createdAt, options }: Message, { origin }: Ask): MessageRecord => ({
    messageFormat: format, messageTitle: titles[type][format][0], messageDescription: titles[type][format][1], createdAt: epochOf(createdAt),
    options: options?.url ? { ...options, url: origin + options.url } : (options ?? null!),
  });

  /** Answers with a plain list. Its pages count from 0. */
  api.get('/api/v1/message/searchData/:type', ask => {
    const { person, path, query } = ask;
    // filter returns a new array, so sorting it doesn't reorder world.messages.
    const own = world.messages.filter(({ to, type }) => to === person.unionId && type === path.type).sort(newestFirst);
    return pageOf(own, Number(query.page) + 1, query.size).list.map(message => served(message, ask));
  });

  // Keeps one time per type instead of a mark on each message. Both routes below write it,
  // although they are GET requests.
  const markRead = ({ person, path }: Ask) => {
    person.seen[path.type] = now();
  };
  api.get('/api/v1/message/isRead/:type', markRead);
  api.get('/api/v1/feedback/resetUnRead/:type', markRead);

  api.get('/api/v1/ttb/user/info', ({ query }) => {
    const partner = partners.find(({ id }) => id === query.userIdStr);
    const customer = world.customers.find(({ userId }) => userId === query.userIdStr);
    // Partners come before customers. A customer has no photo here.
    return { nickname: partner?.name ?? customer?.name ?? refuse(404, '没有找到该用户'), photo: partner?.photo };
  });

  // Only customers in follow-up belong to the address book; those in other states drop out without
  // being deleted.
  api.get('/api/v1/address/book', ({ person }) =>
    world.customers.filter(({ consultant, state }) => consultant === person.unionId && state === PotentialStatus.inFollowUp).map(customer => ({
      unionId: customer.userId ?? '', customerName: customer.name || null, dealerCode: customer.store, mobilePhone: customer.phone,
      potentialCustomersId: customer.id,
    })));

  api.get('/api/v1/feedback/getUnifyFeedbackContentListByParam', ask => {
    const { category, pageNo, pageSize, startDate = '', endDate = '' } = ask.query;
    const store = ownStore(ask, ask.query.dealerCode);
    const type = categories[category] ?? refuse(400, '没有这个专区');
    // Both limits are inclusive and compared as text, so they need the same form as createdAt.
    const rows = world.feedback.filter(entry =>
      entry.store === store && entry.type === type && entry.createdAt >= startDate && entry.createdAt <= endDate);
    const { list, total } = pageOf(rows.sort(newestFirst), pageNo, pageSize);
    return { data: { list: list.map(rowOf), total } };
  });

  function rowOf({ id, createdAt, mobile, nickname, series, model, text, pictures, store, replies }: Feedback): UnifyFeedback {
    // Type 3 is what saveFollowRecord writes. One such reply is enough to count as answered,
    // whatever follows it. Number() lets the type be stored as text or as a number.
    const answered = replies.find(({ followSourceType }) => Number(followSourceType) === 3);
    return {
      unifyFeedbackId: id, createDate: createdAt, mobile, nickname: nickname!, carTypeName: series!, carStyleName: model!,
      contents: text ? [{ content: text, imageList: pictures.length ? pictures : '' }] : [], channelName: '桐桐邦',
      dealerName: world.stores.find(({ code }) => code === store)!.name, followStatusName: answered ? '已回复' : '待回复',
      lastModifyDate: replies.at(-1)?.createDate ?? createdAt, firstResponseTimeDesc: answered ? '24小时内' : '暂未回复',
    };
  }

  /** Finds feedback to a store in which the user works. */
  function feedbackOf(ask: Ask, id: unknown, store: unknown): Feedback {
    // The id may arrive as a number in a body, hence String. ownStore judges the store named in
    // the request, and the comparison then ties the feedback to that store, so naming one's own
    // store doesn't open the feedback of another.
    const found = world.feedback.find(entry => entry.id === String(id)) ?? refuse(404, '没有找到该反馈');
    return found.store === ownStore(ask, store) ? found : refuse(403, '该反馈不属于您的门店');
  }

  api.get('/api/v1/feedback/getFollowRecords', ask => ({ data: feedbackOf(ask, ask.query.unifyFeedbackId, ask.query.dealerCode).replies }));

  api.post('/api/v1/feedback/saveFollowRecord', ask => {
    const { content, unifyFeedbackId, dealerCode } = ask.body;
    const entry = feedbackOf(ask, unifyFeedbackId, dealerCode);
    if (!content) {
      return refuse(400, '请输入回复内容');
    }
    // Changes the stored entry itself, so getFollowRecords and the status in the list show the
    // reply at once.
    entry.replies.push({ createDate: now(), createUserName: ask.person.name, followSourceType: 3, content: String(content) });
  });
}
