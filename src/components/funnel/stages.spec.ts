import type { InsightFunnel, MarketFunnel } from '#api/insight';
import { calcWidth, channelStages, type FunnelStage, insightStages, overallStages, rateText } from './stages';

const funnel = {
  clueNum: 0, firstArriveStoreNaturallyNum: 12, potentialNum: 25, sendPotentialNum: 3, receivePotentialNum: 2,
  firstArriveStoreNaturallyWithRecordingNum: 1, firstArriveStoreWithClueNum: 10, orderNum: 0, closeOrderNum: 4,
  clueEffectiveRate: 'Infinity', potentialPlaceOrderRate: 2,
} as MarketFunnel;
const empty = { clueNum: 0 } as MarketFunnel;
const bars = (stages: FunnelStage[]) => stages.map(({ parts }) => parts.map(({ text, share }) => `${text}:${Math.round(share * 100) / 100}`).join(' '));

it.each([
  [0.35, '35%'], [0.125, '13%'], [0.285, '28%'], ['1.5', '150%'], [0, '0%'], ['Infinity', '-'], [null, '-'], [undefined, '-'],
])('a ratio of %s reads "%s"', (ratio, expected) => {
  expect(rateText(ratio)).toBe(expected);
});

it.each([
  ['the sales funnel', overallStages(funnel, 'funnel'), ['0:10 12:90', '25(-3)+2:70 1:30', '10:60 1:40', '0:100', '4:100']],
  ['a system of stores', overallStages(funnel, 'funnel', true), ['0:10 12:90', '25:70 1:30', '10:60 1:40', '0:100', '4:100']],
  ['the month', overallStages(funnel, 'month'), [':0 12:100', '25(-3)+2:70 1:30', '10:60 1:40', '0:100', '4:100']],
  ['nothing in the sales funnel', overallStages(empty, 'funnel'), ['0:50 0:50', '0(-0)+0:70 0:30', '0:50 0:50', '0:100', '0:100']],
  ['nothing in the month', overallStages(empty, 'month'), [':0 :100', '0(-0)+0:70 0:30', ':0 :100', '0:100', '0:100']],
  ['one in a hundred', overallStages({ ...empty, clueNum: 1, firstArriveStoreNaturallyNum: 99 }, 'funnel').slice(0, 1), ['1:15 99:85']],
  ['a channel', channelStages(funnel), ['0:100', '25:100', '10:100', '0:100', '4:100']],
  ['a channel of one store', channelStages(funnel, { transfers: true }), ['0:100', '25(-3)+2:100', '10:100', '0:100', '4:100']],
  ['people who walk in', channelStages(funnel, { natural: true, transfers: true }), ['12:100', '1:100', '1:100', '0:100', '4:100']],
  ['a failure', overallStages(undefined, 'funnel'), ['', '', '', '', '']],
  ['the insight page', insightStages({ cluesNum1: 5, cluesNum2: 995, tradingNum: 0, orderNum: 3 } as InsightFunnel), ['5:7 995:93', ':0 :0', ':0 :0', '3:100', ':100']],
])('draws %s', (_what, stages, expected) => {
  expect(bars(stages)).toEqual(expected);
});

it.each([
  [100, 5, 995, [7, 93]], [70, 3, 97, [10, 90]], [100, 1000, 20, [91, 9]], [60, 150, 50, [75, 25]], [70, 400, 50, [87.14, 12.86]],
  [60, 1, 1, [50, 50]], [100, 0, 12, [0, 100]], [100, 12, 0, [100, 0]], [100, 0, 0, [0, 0]],
])('in a bar of %i %%, %i and %i get %j', (width, online, offline, expected) => {
  expect(calcWidth(online, offline, width).map(share => Math.round(share * 100) / 100)).toEqual(expected);
});
