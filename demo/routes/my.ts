/*
 * Serves the user's personal pages: picture codes, questions with their replies, and the binding
 * of chat friends to customers. Where a request names a user, ownId refuses anyone but the person
 * asking, and its result then selects the records. Questions go into the world unanswered, and a
 * separate step adds the reply that changes their status. Friends have to be synchronised before
 * they appear in a list, and binding moves them from the unbound list to the bound one.
 */
import { randomUUID } from 'node:crypto';
import { refuse, Reply, textsOf, type Api, type Ask } from '../api.ts';
import { day, now } from '../clock.ts';
import { pageOf, rowsFrom } from '../paging.ts';
import { codePicture } from '../pictures.ts';
import type { ChatFriend, Person, Question } from '../records.ts';
import type { World } from '../world.ts';

/**
 * The accepted question types; insertQuestion refuses others, so a new type has to be added here
 * too.
 */
const types = ['优化建议', '功能异常', '操作咨询', '其他'];

/** Requests of the personal pages: the user's codes, feedback to the makers of the app, friends in the enterprise chat. */
export function my(api: Api, world: World) {
  /** Users who haven't been verified yet have no codes. */
  const codeOf = ({ idCardAuth, unionId }: Person, kind: string) => (idCardAuth ? codePicture(`https://demo.example/${kind}/${unionId}`) : null);

  api.get('/api/v1/user/info/qRCode', ({ person }) => codeOf(person, 'community'));

  // The phone number only confirms whose code is meant. A user who isn't verified gets null for
  // their own number, not a refusal.
  api.get('/api/v1/hengchuan/code/getCode/:phone', ({ person, path }) =>
    (path.phone === person.phone ? codeOf(person, 'hengchuan') : refuse(403, '只能查看自己的个人码')));

  api.post('/api/v1/person/weChatCode', ({ person, body }) => {
    const qrCode = codeOf(person, `chat-${body.type}`);
    // Without a code the whole answer is null, not an object with an empty qrCode.
    return qrCode && { qrCode };
  });

  api.get('/api/v1/customervoice/getAllFreQues', ({ query }) =>
    pageOf(world.frequentQuestions.map(({ id, question }) => ({ id, question })), query.pagenum, query.pagesize));

  api.get('/api/v1/customervoice/getFrenById', ({ query }) => {
    const { answer, pictures } = world.frequentQuestions.find(({ id }) => id === query.id) ?? refuse(404, '没有找到这个问题');
    return { answer, imageaurls: pictures };
  });

  /** Refuses requests that contain the id of another user. */
  const ownId = ({ person }: Ask, named: unknown) =>
    (!named || String(named) === String(person.unionId) ? person.unionId : refuse(403, '只能查看自己的数据'));

  api.get('/api/v1/customervoice/getQestions', ask => {
    const by = ownId(ask, ask.query.unionid);
    const { replystatus, pagenum, pagesize } = ask.query;
    // Without a status all questions match. '1' stands for those without replies, other values for
    // those with replies: for '2' and an unanswered question, false === true leaves it out.
    const isMeant = ({ replies }: Question) => !replystatus || (replystatus === '1') === !replies.length;
    const page = pageOf(world.questions.filter(question => question.by === by && isMeant(question)), pagenum, pagesize);
    // Keeps the other fields of the page and replaces only its list, so rows are shaped for the
    // requested page alone.
    return {
      ...page,
      list: page.list.map(({ type, text, pictures, at, replies }) => ({
        questiontype: type, questiondes: text, imageUrls: pictures, feedbacktime: at,
        replyManagement: replies.map(reply => ({
          replyname: '桐桐助手', replycontent: reply.text, replyImages: reply.pictures, replytime: reply.at,
        })),
      })),
    };
  });

  api.post('/api/v1/customervoice/insertQuestion', ({ person, body }) => {
    const { questiontype = '', questiondes } = textsOf(body);
    // A missing or single value that isn't an array counts as no pictures.
    const pictures = (Array.isArray(body.imageurl) ? body.imageurl : []).map(String);
    // Three pictures pass, four don't. A missing text is reported first, even if the type is wrong
    // as well.
    if (!questiondes || !types.includes(questiontype) || pictures.length > 3) {
      return refuse(400, questiondes ? '请选择反馈类型，图片最多三张' : '请填写反馈内容');
    }
    // Put at the front, so that the newest question comes first in the list, which isn't sorted
    // later.
    world.questions.unshift({
      id: randomUUID(), by: person.unionId, type: questiontype, text: questiondes, pictures, at: now(), replies: [],
    });
  });

  // Counts today's questions of all users, not just those of the person asking.
  api.get('/api/v1/customervoice/getFeedBackNumber', () => ({
    feedBackNumber: world.questions.filter(({ at }) => at.startsWith(day())).length,
  }));

  api.step('reply', {
    label: '回复员工反馈',
    // Offers only unanswered questions, so one disappears from the choice as soon as happen has
    // replied to it. An id that no longer exists is ignored there.
    open: () => world.questions.filter(({ replies }) => !replies.length).map(({ id, text }) => ({ id, text })),
    happen(id) {
      world.questions.find(question => question.id === id)?.replies.push({ text: '感谢反馈，我们会尽快处理。', at: now() });
    },
  });

  api.get('/api/v1/customervoice/getAllOptimal', ({ query }) =>
    pageOf(world.optimisations.map(({ text, dealer }) => ({ questiondes: text, dealername: dealer })), query.pagenum, query.pagesize));

  /** The user's customer with the friend's phone number. */
  const customerOf = ({ owner, phone }: ChatFriend) =>
    world.customers.find(customer => customer.consultant === owner && customer.phone === phone)?.id;

  // Builds the handler for one of the two lists. They differ only in whether a friend has a bound
  // customer.
  const friendsOf = (isBound: boolean) => (ask: Ask) => {
    const owner = ownId(ask, ask.query.unionId);
    const { customerName = '', limit, offset } = ask.query;
    const rows = world.friends.filter(friend =>
      friend.owner === owner && friend.fetched && !!friend.bound === isBound && friend.name.includes(customerName));
    // An unbound friend already gets the id of the customer with the same phone number, if there
    // is one, and '' otherwise.
    return rowsFrom(rows, friend => ({
      IMG_URL: friend.picture, CUSTOMER_NAME: friend.name, MOBILE_PHONE: friend.phone, USERID: friend.bound ?? customerOf(friend) ?? '',
      EXTERNAL_USERID: friend.id,
    }), offset, limit);
  };
  api.get('/api/v1/weChat/getUnboundingCusWechat', friendsOf(false));
  api.get('/api/v1/weChat/getBindingCusWechat', friendsOf(true));

  api.get('/api/v1/weChat/synchroWechat', ask => {
    const owner = ownId(ask, ask.query.unionId);
    // Marks bound and unbound friends alike. Until then friendsOf leaves them out.
    world.friends.filter(friend => friend.owner === owner).forEach(friend => (friend.fetched = true));
  });

  api.post('/api/v1/weChat/bindingCusWechat', ask => {
    const { unionId, userId, externalUserid } = textsOf(ask.body);
    const owner = ownId(ask, unionId);
    const friend = world.friends.find(({ id }) => id === externalUserid);
    // An unknown friend has no owner and is refused here too, so the lines below can rely on
    // friend being there.
    if (friend?.owner !== owner) {
      return refuse(403, '这不是您的企微好友');
    }
    if (friend.bound) {
      return refuse(409, '该好友已绑定');
    }
    // The customer is found by the friend's phone number among those of the same consultant, not
    // taken from the request.
    const customer = customerOf(friend);
    if (!customer) {
      // Answered with code 201 and a message instead of a refusal, and nothing is bound.
      return new Reply({ code: 201, msg: `${friend.name}还没有潜客档案，请先自建线索` });
    }
    // userId is optional. If sent, it has to name the customer found by phone.
    if (userId && userId !== customer) {
      return refuse(400, '该好友不是这位客户');
    }
    friend.bound = customer;
    return new Reply({ msg: '绑定成功' });
  });
}
