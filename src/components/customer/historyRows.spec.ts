import type { FollowUpRecord } from '#api/potential';
import { chatRows, clueEntry, followUpRow } from './historyRows';

const rowOf = (record: Partial<FollowUpRecord>) => followUpRow({ ID: 1, FOLLOW_TYPE: 15161001, ...record });

it.each<[string, Partial<FollowUpRecord>, object]>([
  ['a time', { CREATED_AT_STR: '2026-03-10 09:05:30' }, { day: '03-10', time: '09:05' }],
  ['no time', {}, { day: '', time: '' }],
  ['a recording', { EXT_INFO: `{'telTime':35,'telUrl':'https://a.example/1.mp3'}` }, { telTime: 35, telUrl: 'https://a.example/1.mp3' }],
  ['more than is shown', { EXT_INFO: `{'tags':['a', {'b':['c']}, []],'more':{'d':null},'telTime':35}` }, { telTime: 35 }],
  ['an invitation', { EXT_INFO: `{'inviteResult':'70021004','reason':'下周再说'}` }, { inviteResult: '待定', reason: '下周再说' }],
  ['quotes inside', { EXT_INFO: `{'inviteResult':70021005,'reason':'客户说'改天''}` }, { inviteResult: '无效', reason: `客户说'改天'` }],
  ['double quotes inside', { EXT_INFO: String.raw`{'reason':'客户说\'改天\'再来'}` }, { reason: '客户说"改天"再来' }],
  ['what can\'t be read', { EXT_INFO: `{'inviteResult':'70021004','reason':` }, { telTime: '', telUrl: '', inviteResult: '', reason: '' }],
  ['two photos', { EVIDENCE: '[/1.jpg, /2.jpg]' }, { EVIDENCE: ['/1.jpg', '/2.jpg'] }],
  ['no photo', { EVIDENCE: '[]' }, { EVIDENCE: [] }],
  ['a defeat', { LOSE_REASON: 1009, FOLLOW_TYPE: '15161016' }, { LOSE_REASON: '多次联系不上', type: '桐桐邦', icon: 'mess-icon' }],
])('a follow-up record with %s', (_, record, expected) => {
  expect(rowOf(record)).toMatchObject(expected);
});

it('tells of a lead in words, its level, too', () => {
  const record = { ID: 1, FOLLOW_TYPE: 15161018, INTENT_LEVEL: '15191004', configName: '岚风 舒适型', FOLLOW_REMARK: '下周再说' };
  expect(clueEntry({ ...record, EXT_INFO: `{'telTime':35,'telUrl':'/1.mp3','inviteResult':'70021005','reason':'空号'}` })).toMatchObject({
    type: '电话录音', recording: { url: '/1.mp3', seconds: 35 }, lines: ['D级', '岚风 舒适型', '下周再说', '无效', '空号'],
  });
});

it('shows chats and notices, each at its local time', () => {
  const RECORDS = [{ CONSULTANT_NAME: '林禾', SEND_NAME: '周', CONTENT: '您好', MSG_TIME: 0 }];
  expect(chatRows([
    { type: 1, MSG_TIME: '2026-03-10 09:05:00', RECORDS },
    { type: '1' },
    { type: '2', MSG_TIME: 'soon', title: '动态', content: '看了活动' },
    { type: '3' },
  ])).toEqual([
    { type: 1, day: '03-10', time: '09-05', MSG_TIME: '2026-03-10 09:05:00', RECORDS, CONSULTANT_NAME: '林禾' },
    { type: '1', day: '', time: '', CONSULTANT_NAME: '' },
    { type: '2', day: '', time: '', title: '动态', content: '看了活动' },
  ]);
});
