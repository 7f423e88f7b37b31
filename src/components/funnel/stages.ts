import type { FunnelRatio, InsightFunnel, MarketFunnel } from '#api/insight';

/** Whom a part of a bar counts: leads from online, people who walked in, or, from the orders on, both together. */
type Side = 'online' | 'offline' | 'done';

export interface FunnelPart {
  side: Side;
  text: string;
  /** Its width in percent of the bar. */
  share: number;
}

export interface FunnelRate {
  label: string;
  value: string;
  /** Draws an arrow to the next stage, in the colour of that side. */
  arrow?: 'online' | 'offline';
}

export interface FunnelStage {
  title: string;
  /** A second title, at the right. */
  aside?: string;
  /** Width of the bar in percent of the whole figure. */
  width: number;
  parts: FunnelPart[];
  left?: FunnelRate;
  right?: FunnelRate;
}

type RateName = {
  [K in keyof MarketFunnel]: K extends `${string}Rate` ? K : never;
}[keyof MarketFunnel];

const count = (value: unknown) => Number(value) || 0;

export function rateText(ratio: FunnelRatio | null | undefined): string {
  const percent = ratio === null || ratio === undefined || ratio === '' ? NaN : 100 * Number(ratio);
  return Number.isFinite(percent) ? `${Math.round(percent)}%` : '-';
}

/** The store's customers, with those handed over to other stores and received from them. */
const withTransfers = (funnel: MarketFunnel) =>
  `${count(funnel.potentialNum)}(-${count(funnel.sendPotentialNum)})+${count(funnel.receivePotentialNum)}`;

type Split = [online: number, offline: number];

/** The widths of a bar's two parts, by their counts. No part gets narrower than the minimum; `zeros` holds the widths if a count is 0. */
export function split(online: number, offline: number, minimum: number, zeros: Record<'both' | 'online' | 'offline', Split>): Split {
  const none = !online && !offline ? zeros.both : !online ? zeros.online : !offline ? zeros.offline : undefined;
  const share = Math.min(Math.max((100 * online) / (online + offline), minimum), 100 - minimum);
  return none ?? [share, 100 - share];
}

const ZEROS = {
  funnel: { both: [50, 50], online: [10, 90], offline: [90, 10] } as Record<'both' | 'online' | 'offline', Split>,
  month: { both: [0, 100], online: [0, 100], offline: [100, 0] } as Record<'both' | 'online' | 'offline', Split>,
};

const parts = ([online, offline]: Split, texts: [string, string]): FunnelPart[] => [
  { side: 'online', text: texts[0], share: online }, { side: 'offline', text: texts[1], share: offline },
];
const whole = (side: Side, text: unknown): FunnelPart[] => [{ side, text: String(text), share: 100 }];

function overall(widths: number[], bars: FunnelPart[][], rate: (name: RateName) => string): FunnelStage[] {
  const stages: Omit<FunnelStage, 'width' | 'parts'>[] = [
    {
      title: '线上线索', aside: '自然到店',
      left: { label: '线索有效率', value: rate('clueEffectiveRate'), arrow: 'online' },
      right: { label: '自然到店留档率', value: rate('firstArriveStoreNaturallyWithRecordingRate'), arrow: 'offline' },
    },
    {
      title: '潜客',
      left: { label: '线索首次到店率', value: rate('firstArriveStoreWithClueRate'), arrow: 'online' },
      right: { label: '潜客下订率', value: rate('potentialPlaceOrderRate') },
    },
    { title: '到店', right: { label: '潜客成交率', value: rate('potentialCloseOrderRate') } },
    {
      title: '订单',
      left: { label: '订单交付率', value: rate('closeOrderRate') }, right: { label: '到店成交率', value: rate('closeOrderInStoreRate') },
    },
    { title: '成交' },
  ];
  return stages.map((stage, i) => ({ ...stage, width: widths[i], parts: bars[i] ?? [] }));
}

/** The stages for all channels together. Without figures the bars are empty and the rates blank. */
export function overallStages(funnel: MarketFunnel | undefined, page: keyof typeof ZEROS, ofSystem = false): FunnelStage[] {
  if (!funnel) {
    return overall([0, 0, 0, 0, 0], [], () => '');
  }
  const clues = count(funnel.clueNum);
  const walkIns = count(funnel.firstArriveStoreNaturallyNum);
  const visits = count(funnel.firstArriveStoreWithClueNum);
  const recorded = count(funnel.firstArriveStoreNaturallyWithRecordingNum);
  const text = (number: number) => (page === 'month' && !number ? '' : String(number));
  return overall([100, 70, 35, 20, 15], [
    parts(split(clues, walkIns, 15, ZEROS[page]), [text(clues), text(walkIns)]),
    parts([70, 30], [ofSystem ? String(count(funnel.potentialNum)) : withTransfers(funnel), String(recorded)]),
    parts(split(visits, recorded, 40, ZEROS[page]), [text(visits), text(recorded)]),
    whole('done', count(funnel.orderNum)),
    whole('done', count(funnel.closeOrderNum)),
  ], name => rateText(funnel[name]));
}

/** The stages for one channel. With `natural` it is about people who walk in, whose counts stand in fields of their own. */
export function channelStages(funnel: MarketFunnel | undefined, { natural = false, transfers = false } = {}): FunnelStage[] {
  const side = natural ? 'offline' : 'online';
  const rate = (label: string, name: RateName, arrow?: FunnelRate['arrow']) => ({ label, value: funnel ? rateText(funnel[name]) : '', arrow });
  const recorded = count(funnel?.firstArriveStoreNaturallyWithRecordingNum);
  const customers = funnel && (transfers ? withTransfers(funnel) : count(funnel.potentialNum));
  const stages: [title: string, width: number, side: Side, text: unknown, right?: FunnelRate][] = [
    natural
      ? ['客流', 100, side, count(funnel?.firstArriveStoreNaturallyNum), rate('自然到店留档率', 'firstArriveStoreNaturallyWithRecordingRate', 'online')]
      : ['线索', 100, side, count(funnel?.clueNum), rate('线索有效率', 'clueEffectiveRate', 'online')],
    ['潜客', 65, side, natural ? recorded : customers, natural ? undefined : rate('线索首次到店率', 'firstArriveStoreWithClueRate', 'online')],
    ['到店', 35, side, natural ? recorded : count(funnel?.firstArriveStoreWithClueNum), rate('潜客成交率', 'potentialCloseOrderRate')],
    ['订单', 20, 'done', count(funnel?.orderNum), rate('到店成交率', 'closeOrderInStoreRate')],
    ['成交', 15, 'done', count(funnel?.closeOrderNum), rate('订单交付率', 'closeOrderRate')],
  ];
  return stages.map(([title, width, color, text, right]) => ({ title, right, width: funnel ? width : 0, parts: funnel ? whole(color, text) : [] }));
}

/** Like `split`, but the smaller part gets as wide as its digits need. `width` is that of the whole bar. */
export function calcWidth(online: number, offline: number, width: number): Split {
  if (!online || !offline) {
    return [online ? 100 : 0, offline ? 100 : 0];
  }
  const share = (100 * Math.min(online, offline)) / (online + offline);
  const room = [7, 9, 11, 15, 17, 19, 21][Math.min(String(Math.min(online, offline)).length, 7) - 1];
  const smaller = (share * width) / 100 < room ? (100 * room) / width : share;
  return online > offline ? [100 - smaller, smaller] : [smaller, 100 - smaller];
}

/** The funnel of the insight page, whose rates come as texts. */
export function insightStages(funnel: InsightFunnel | undefined): FunnelStage[] {
  const widths = [100, 70, 60, 40, 30];
  const text = (value: unknown) => (count(value) ? String(value) : '');
  const pairs = [
    [funnel?.cluesNum1, funnel?.cluesNum2],
    [funnel?.potentialCustomerNum1, funnel?.potentialCustomerNum2],
    [funnel?.arriveNum1, funnel?.arriveNum2],
  ];
  const bars = pairs.map(([online, offline], i) => parts(calcWidth(count(online), count(offline), widths[i]), [text(online), text(offline)]));
  const stages = overall(widths, [...bars, whole('done', text(funnel?.orderNum)), whole('done', text(funnel?.tradingNum))], name => funnel?.[name] || '0%');
  stages[1].left!.label = '线索首次到店效率';
  return stages;
}
