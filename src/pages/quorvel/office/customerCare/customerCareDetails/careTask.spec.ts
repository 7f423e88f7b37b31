import type { CareRecord, CareStage } from '#api/care';
import { careEntry, careStages } from './careTask';

const stagesOf = (...stages: [taskStatus: number | string, isCurrentStage?: boolean][]) => {
  const { stages: shown, tip } = careStages(stages.map(([taskStatus, isCurrentStage = false], i): CareStage => ({
    taskStatus, isCurrentStage, custmCareTip: `tip ${i}`,
  })));
  return [tip, ...shown.map(({ picture, isCurrent }) => picture.replace(/.*\/|\.png/g, '') + (isCurrent ? ' ♥' : ''))];
};

it('shows the state of each stage and the tip of the current one', () => {
  expect(stagesOf([3], [4], ['2', true], [1])).toEqual(['tip 2', 'choose-finish', 'close', 'choose3 ♥', 'choose2']);
  expect(stagesOf([3, true], ['3', true], [9], [1])).toEqual(['tip 1', 'choose-finish', 'choose1 ♥', 'choose2', 'choose2']);
  expect(stagesOf([3], [3], [3], [3])[0]).toBeUndefined();
  expect(stagesOf([3, true], [3], [3])).toEqual([undefined, '', '', '', '']);
  expect(careStages(null).stages.map(({ title }) => title)).toEqual(['购车后1天回访', '购车后7天回访', '首保回访', '首年续保回访']);
});

it.each<[string, Partial<CareRecord>, object]>([
  ['a call', { communicationWay: 1, materialUrl: '/a.mp3 ' }, { type: '拨打电话', icon: 'call-icon', pictures: [], recording: { url: '/a.mp3' } }],
  ['a call with a picture', { communicationWay: '1', materialUrl: '/a.JPG' }, { pictures: ['/a.JPG'], recording: undefined }],
  ['a chat', { communicationWay: '3', materialUrl: '/a' }, { icon: 'wx-icon', pictures: ['/a'], recording: undefined }],
  ['no way', { communicationWay: undefined, materialUrl: undefined }, { type: ' ', icon: '', pictures: [], recording: undefined }],
  ['its lines', { taskType: '2', custmEvaluate: 5, comment: '满意' }, { lines: ['购车7天后关怀', '客户十分满意', '满意'] }],
])('a care record with %s', (_, record, expected) => {
  expect(careEntry({ createTime: '2026-03-10 09:05:30', communicationWay: 4, ...record })).toMatchObject({ day: '03-10', time: '09:05', ...expected });
});
