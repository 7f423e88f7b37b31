import type { LinkableCustomer } from '#api/potential';
import type { FaceRecord, ReceptionRecord, SavedReception } from '#api/reception';
import {
  canSave, hindranceOf, linked, type Occasion, offerOf, pageAfter, payloadOf, readVisit, unlinked, type Visit, withFaces,
} from './flowForm';

const record = (values: object = {}, passenger: object = {}) =>
  ({ id: 5, arrivalTime: '2024-03-02 17:40:12', purpose: 1, accompanyingNumber: 2, passenger, ...values }) as ReceptionRecord;
const visit = (values: Partial<Visit> = {}): Visit => ({ ...readVisit(record()), phone: '13800000001', ...values });

/** What the form of an open visit offers. */
const shown = (occasion: Partial<Occasion>, values: Partial<Visit> = {}, existOrder = false) => {
  const { buttons, covered, targets } = offerOf(visit(values), { type: 'update', mode: 2, status: 0, record: record(), ...occasion }, { existOrder });
  return [buttons.map(({ text, receptionResult = '' }) => text + receptionResult).join(' '), covered && 'covered', targets && 'targets'].filter(Boolean).join(', ');
};

it.each<[string, Partial<Occasion>, Partial<Visit>, boolean, string]>([
  ['a visit to look at cars', {}, {}, false, '下一步, targets'],
  ['one without a phone number', {}, { phone: '' }, false, '下一步 未留档6, targets'],
  ['a customer without a phone number', {}, { phone: '', potentialCustomerId: 3 }, false, '下一步, targets'],
  ['a delivery without an order', {}, { purpose: 2 }, false, '继续跟进'],
  ['a delivery with one', {}, { purpose: 2 }, true, '保存7'],
  ['paperwork', {}, { purpose: 8 }, false, '保存8'],
  ['an invalid visit', {}, { purpose: -1 }, false, '保存'],
  ['the front desk', { mode: 6 }, {}, false, '客流分配 保存'],
  ['the front desk with an invalid visit', { mode: 3 }, { purpose: -1 }, false, '保存'],
  ['an open visit tapped by the front desk', { type: 'detail', mode: 3, status: 1 }, {}, false, '保存'],
  ['one with a result', { type: 'detail', mode: 3, status: 1, record: record({ receptionResult: -2 }) }, {}, false, 'covered'],
  ['an invalid one', { type: 'detail', mode: 3, status: 1, record: record({ purpose: '-1' }) }, {}, false, 'covered'],
  ['a visit to read', { type: 'detail', status: 2 }, {}, false, 'covered'],
  ['a visitor who left no data', { status: 1, record: record({ receptionResult: 6 }) }, { phone: '' }, false, ''],
  ['the same with paperwork', { status: 1, record: record({ receptionResult: 6 }) }, { purpose: 8 }, false, '保存8'],
  ['a new visit', { type: 'add', mode: 4, record: undefined }, { phone: '' }, false, '下一步 未留档6, targets'],
])('%s', (_, occasion, values, existOrder, expected) => {
  expect(shown(occasion, values, existOrder)).toBe(expected);
});

const face = (id: number, values: object = {}) => ({ id, faceImageUrl: `${id}.jpg`, ...values }) as FaceRecord;

it.each<[Partial<Visit>, string | undefined, FaceRecord[]?]>([
  [{ target: '潜客' }, undefined],
  [{ target: '潜客', phone: '' }, '手机号不能为空!'],
  [{ target: '试乘试驾', phone: '' }, undefined],
  [{ target: '试乘试驾', phone: '1380' }, '手机号格式不正确请重新输入!'],
  [{}, ''],
  [{ target: '潜客', inNumber: null }, ''],
  [{ target: '潜客', inNumber: -2 }, ''],
  [{ purpose: 2 }, '该潜客未建潜，请修改进店目的为看车，先创建潜客'],
  [{ purpose: 2, potentialCustomerId: 3 }, '该潜客不是订单客户，请先在系统创建订单，才可选择进店目的为交车'],
  [{ target: '潜客', faceImageUrl: 'a.jpg' }, '请先确认客户人脸信息!', [face(1)]],
  [{ target: '潜客', faceImageUrl: 'a.jpg', primaryFaceRecordId: 1 }, undefined, [face(1)]],
  [{ target: '潜客', faceImageUrl: 'a.jpg' }, undefined],
])('the next step of %o meets "%s"', (values, hindrance, faces = []) => {
  expect(hindranceOf(visit(values), faces, { existOrder: false })).toBe(hindrance);
});

it('a delivery with an order never goes on from here, and paperwork and invalid visits need their fields', () => {
  const delivery = visit({ purpose: 2, potentialCustomerId: 3, target: '潜客' });
  expect(hindranceOf(delivery, [], { existOrder: true, existPcus: true })).toBe('');
  expect([{ purpose: 8 }, { purpose: 8, phone: '' }, { purpose: -1 }, { purpose: -1, remarks: '送快递' }, { phone: '' }].map(values => canSave(visit(values))))
    .toEqual([true, false, false, true, true]);
});

it('sends back what was served, also a gender without a label', () => {
  const served = record({ receptionResult: null, linkedCustomerId: null }, { name: null, gender: '10021003', mobileNo: '13800000001' });
  expect(payloadOf(readVisit(served))).toMatchObject({
    arrivalTime: '2024-03-02 17:40:12', gender: '10021003', passengerName: '', mobileNo: '13800000001', linkedCustomerId: '', accompanyingNumber: 2,
  });
  expect(payloadOf(readVisit()).linkedCustomerId).toBeUndefined();
  expect(payloadOf(visit({ purpose: 5 })).purpose).toBe('');
});

it('other faces refill what they tell, the same ones only what is empty; picture and mark always count', () => {
  const two = [face(1, { gender: 10021002, age: 30 }), face(2)];
  const filled = withFaces(visit({ gender: '10021001', ageRange: '' }), two, []);
  expect(filled).toMatchObject({ inNumber: 2, gender: 10021002, ageRange: '26-30岁', faceImageUrl: '1.jpg', primaryFaceRecordId: '' });
  const typed = { ...filled, inNumber: 3, ageRange: '' };
  expect(withFaces(typed, [...two].reverse(), two, '2.jpg', 2))
    .toMatchObject({ inNumber: 3, gender: 10021002, ageRange: '', faceImageUrl: '2.jpg', primaryFaceRecordId: 2 });
  expect(withFaces(typed, two.slice(0, 1), two).inNumber).toBe(1);
});

it('nothing of a customer stays for the next one, and unlinking brings back whoever the visitor was', () => {
  const customer = { id: 9, name: '周', mobileNo: '13800000009', wechatId: 'zhou', faceImageUrl: '9.jpg' } as LinkableCustomer;
  const first = linked(visit({ ownFaceUrl: 'own.jpg', target: '潜客' }), customer);
  expect(first).toMatchObject({ uname: '周', potentialCustomerId: 9, faceImageUrl: '9.jpg', target: '' });
  expect(linked(first, { id: 10, name: '吴', mobileNo: '' })).toMatchObject({ wx: '', phone: '', faceImageUrl: 'own.jpg' });
  expect(unlinked(first)).toMatchObject({ uname: '周', potentialCustomerId: '', linkedCustomerId: '', faceImageUrl: 'own.jpg', continue: false });
  expect(unlinked(withFaces(first, [face(1)], [], '9.jpg', 1)).faceImageUrl).toBe('own.jpg');
  expect(unlinked(first, record({}, { potentialCustomerId: 3 })).potentialCustomerId).toBe(3);
  expect(unlinked(first, record({}, { potentialCustomerId: '9' })).potentialCustomerId).toBe('');
});

it.each<[Visit['target'], object, string | undefined]>([
  ['潜客', {}, 'CreatePotential'],
  ['继续跟进', { potentialCustomerId: 3 }, 'AddRecord'],
  ['继续跟进', {}, undefined],
  ['试乘试驾', { potentialCustomerId: 3 }, 'AddTestDriveRecordPage'],
])('the target %s with %o opens %s', (target, passenger, page) => {
  expect(pageAfter(record({}, passenger) as SavedReception, visit({ target }))?.[0]).toBe(page);
});
