import { PotentialStatus } from '#services/codes';
import type { ChatFriend, Coupon, FrequentQuestion, Optimisation, Question, StaffRecords } from '../records.ts';
import { customers } from './customers.ts';
import { accounts, stores } from './people.ts';
import { randomFrom } from './random.ts';

const random = randomFrom(22);

const asked: [question: string, answer: string, pictures?: string[]][] = [
  ['怎样把线索分配给其他顾问？', '在“线索认领”中勾选线索，点右下角的“分配”，再选择顾问。'],
  ['忘记密码怎么办？', '1. 在登录页点“忘记密码”\n2. 输入手机号和短信验证码\n3. 设置新密码后重新登录'],
  ['在哪里切换门店？', '打开“我的”，点头像旁的门店名称，再选择要进入的门店。', ['/pictures/course/3.svg', '/pictures/course/4.svg']],
  ['没有个人码怎么办？', '个人码由门店管理员配置，请联系管理员。'],
  ['客户手机号填错了，可以修改吗？', '在客户详情中点右上角的编辑，修改后保存。带“线上订单”标记的客户不能修改手机号。'],
  ['试驾协议签完后在哪里查看？', '在客户详情的“试驾”记录中点开对应的试驾，就能看到已签署的协议。'],
  ['为什么收不到线索提示音？', '请在“我的 > 通用”中打开提示音，并在手机设置中允许本应用发送通知。'],
  ['战败的客户还能恢复跟进吗？', '可以。经理在战败列表中点“激活”后，客户会回到原顾问的跟进列表。'],
  ['交车照片一直停在“上传照片中”，等了几分钟也没有反应怎么办？', '请检查网络后重新上传。照片过大时，可以先在相册中裁剪。'],
  ['字太小看不清，可以调大吗？', '可以。打开“我的 > 通用”，在“字体大小”中选择“中”或“大”。'],
];

const frequentQuestions: FrequentQuestion[] = asked.map(([question, answer, pictures], row) => ({
  id: String(row + 1), question, answer, pictures,
}));

const places = ['潜客列表', '订单详情', '试驾登记', '库存查询', '交车任务', '客流接待', '线索清洗'];
const wishes = ['希望能按时间排序', '加载比较慢，有时要等几秒', '希望可以导出成表格', '返回后希望停在原来的位置'];
const types = ['优化建议', '功能异常', '操作咨询', '其他'];
const replies = ['感谢反馈，已列入下个版本的计划。', '已经修复，请更新到最新版本。\n如仍有问题，请再次告诉我们。'];

/** The newest first. The consultant has two pages of them, the manager a few, the others none. */
const questions: Question[] = [[7001, 26], [7002, 4]].flatMap(([by, count]) =>
  Array.from({ length: count }, (_, row): Question => ({
    id: `${by}-${row + 1}`, by, type: row === 5 ? '界面' : types[row % types.length], text: places[row % places.length] + wishes[row % wishes.length],
    pictures: row % 4 === 1 ? ['/pictures/course/1.svg', '/pictures/course/2.svg'] : [], at: random.recent(1),
    replies: row % 7 === 0 ? [] : [{ text: replies[row % 2], at: random.moment(0), pictures: row % 5 === 1 ? ['/pictures/course/5.svg'] : undefined }],
  }))).sort((a, b) => b.at.localeCompare(a.at));

/** One of them has no store. */
const optimisations: Optimisation[] = Array.from({ length: 34 }, (_, row) => ({
  text: `${places[row % places.length]}${['可以按时间排序了', '打开更快了', '能导出成表格了', '返回后停在原来的位置', '支持更大的字体'][row % 5]}`,
  dealer: row === 1 ? undefined : stores[row % stores.length].name,
}));

/** Friends who are customers, and one who isn't. The last two only appear after the app has had them fetched. */
const friends: ChatFriend[] = accounts.filter(({ account }) => account === 'consultant' || account === 'manager').flatMap(({ unionId }) => {
  const own = customers.filter(({ store, consultant, state }) =>
    store === 'S01' && consultant === unionId && state === PotentialStatus.inFollowUp).slice(0, 37);
  const known = own.map(({ id, name, phone, woman }, row) => ({ name, phone, woman, picture: `/pictures/face/${id}.svg`, bound: row % 3 === 2 ? id : undefined }));
  const stranger = { name: '闻笛', phone: `1380009${unionId}`, woman: false, picture: '' };
  return [stranger, ...known].map((friend, row, all) => ({ id: `wm-${unionId}-${row + 1}`, owner: unionId, fetched: row < all.length - 2, ...friend }));
});

const coupons: Coupon[] = [
  ['首保工时抵用券', '抵扣100元'], ['到店礼品券', '车载香氛一份'], ['精品代金券', '抵扣200元'],
].map(([title, worth], row) => ({ code: `QH2026000${row + 1}`, title, worth, customer: customers[row].name }));

export const staffRecords: StaffRecords = { frequentQuestions, questions, optimisations, friends, coupons };
