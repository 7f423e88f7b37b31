import type { ActivityOfferItem, OptionalItem, OrderRecord, ServicePackageItem } from '#api/orders';
import { CertificateType, Gender, OrderSource, PaymentChannel, PurchaseMode } from '#services/codes';
import { day } from '../clock.ts';
import type { Customer, Model, Order, ShopOrder } from '../records.ts';
import { customers } from './customers.ts';
import { stores } from './people.ts';
import { idNumber, randomFrom } from './random.ts';
import { regions } from './regions.ts';
import { brands, models } from './vehicles.ts';

const random = randomFrom(7);

/** The extras of all models. Two have the same name. */
export const extras: OptionalItem[] = [
  { optionalId: '4001', optionalName: '全景天窗', optionalPrice: 5999.9, type: '原厂' },
  { optionalId: '4002', optionalName: '脚垫', optionalPrice: 298, type: '丝圈', date: '2026款' },
  { optionalId: '4003', optionalName: '脚垫', optionalPrice: 698.8, type: '全包围', date: '2026款' },
  { optionalId: '4004', optionalName: '行车记录仪', optionalPrice: 19.9 },
];
export const offers: ActivityOfferItem[] = [
  { activityOffersId: '4101', activityName: '置换补贴', activityPrice: 3000, date: '限时' },
  { activityOffersId: '4102', activityName: '到店礼', activityPrice: 0 },
];
export const services: ServicePackageItem[] = [
  { packageId: '4201', packageName: '五年质保', packagePrice: 2680 },
  { packageId: '4202', packageName: '上门取送车', packagePrice: 399.5, type: '年卡' },
];

const everythingElse = { creditCode: '', printTimes: 0, tags: ['demo'] };

/** The record of a new order. Every second one without a car is incomplete, and one has only a buyer. */
export function detailsOf(buyer: Customer, model: Model, tab: Order['tab'], row: number): Omit<Order, 'orderNo' | 'customer' | 'createdAt' | 'tab'> {
  const { store, consultant } = buyer;
  const { directStore, city, county } = stores.find(({ code }) => code === store)!;
  const isCarried = tab === '1' || tab === '2';
  const isComplete = tab !== '0' || row % 2 === 0;
  const who: OrderRecord = { cusName: buyer.name, phone: buyer.phone, ...everythingElse };
  const color = model.colors[row % model.colors.length];
  const wish: OrderRecord = {
    gender: Number(buyer.unit ? Gender.unit : buyer.woman ? Gender.female : Gender.male), resource: buyer.channel ?? '其他', ctCode: CertificateType.idCard,
    varietyId: model.brandId, varietyName: brands.find(({ id }) => id === model.brandId)?.name, seriesId: model.seriesId,
    seriesName: model.seriesName, seriseCode: model.seriesCode, model: model.id, modelName: model.name,
    mgPrice: model.price, subscription: directStore ? '1000' : 2000, ttbId: buyer.userId,
    optionalList: directStore && isComplete ? [extras[0], extras[3]] : [], activityOffersList: [], servicePackageList: [], otherOffers: 0,
  };
  const birthday = `${new Date().getFullYear() - (buyer.age ?? 30)}0512`;
  const papers: OrderRecord = {
    identity: idNumber(birthday, row, buyer.woman ? '女' : '男'), cusBirthday: birthday.replace(/(....)(..)(..)/, '$1-$2-$3'),
    positivePicture: '/assets/demo/id-card.jpg', negativePicture: '',
    province: regions[0].provRegionName, city, county, realProvince: regions[0].provRegionName, realCity: city, realCounty: county,
    address: `${county.slice(0, 2)}路${row + 1}号`, colorId: color.id, color: color.name,
    payMode: row % 4 === 2 ? Number(PurchaseMode.instalments) : PurchaseMode.inFull, // some codes are sent as numbers
    vehicleUse: row % 5 === 4 ? '15111001' : '15111002', subsPay: row % 3 === 1 ? PaymentChannel.offline : PaymentChannel.online,
    paymentIcons: row % 3 === 1 ? '/assets/demo/invoice.jpg' : '', isDownPayment: row % 2 ? '0' : '1', buyTotal: model.price - 1000 * (row % 4),
    deliveringDate: day(7 + (row % 20)), remark: row % 3 ? '' : '交车时请贴好临牌',
  };
  const isBare = tab === '0' && row === 9;
  return {
    store, consultant, record: { ...who, ...(isBare ? {} : wish), ...(isComplete ? papers : {}) },
    channel: row % 5 === 1 ? OrderSource.customersApp : row % 5 === 3 ? OrderSource.shop : undefined,
    paid: isCarried || row % 4 === 0, invoiced: isCarried && row % 3 === 0, assigned: isCarried && row % 2 === 0,
    sheet: isCarried ? ([0, 2, 3, 1] as const)[row % 4] : 0,
  };
}

/** Online orders in two stores: three for each customer, and more than one page for the first customer. */
export const shopOrders: ShopOrder[] = ['S02', 'S03'].flatMap(code =>
  customers.filter(({ store }) => store === code).flatMap((customer, row) =>
    Array.from({ length: row ? 3 : 12 }, (_, place) => {
      const { seriesName, price } = random.oneOf(models);
      return {
        number: `ES${customer.id}${String(place + 1).padStart(2, '0')}`, customer: customer.id, series: seriesName, price,
        createdAt: random.since(customer.createdAt),
      };
    })));
