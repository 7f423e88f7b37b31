import { day } from '../clock.ts';
import type { DeliveryPhoto } from '../records.ts';
import { reviews } from './deliveries.ts';
import { owners } from './people.ts';
import { orders, sales } from './sales.ts';

const open = sales.filter(({ audit }) => audit !== 'passed');
const passed = sales.filter(({ audit }) => audit === 'passed');

/** Special cases for the audit: incomplete sales, buyers whose identity was checked, requests to change a passed sale. */
open.forEach((sale, row) => Object.assign(sale, { unfinished: row % 3 === 0, identified: row % 5 === 2 }));
sales.forEach(({ actualNo, unfinished }) => (orders.find(({ orderNo }) => orderNo === actualNo)!.invoiced = !unfinished));
open.filter((_, row) => row % 4 === 1).forEach(({ vin }) => (reviews[vin] = { channel: '短信', details: { score: '4', text: '顾问很专业，期待交车。' } }));
passed.forEach((sale, row) => {
  sale.change = row % 6 === 1 ? { rejected: true, reason: '开票日期与发票不符，请核对后重新申请' } : row % 6 === 2 ? { rejected: false } : undefined;
});

/** Photos of hand-overs. Every fourth of a consultant is bound to a sale. Some lack the picture or the address. */
export const deliveryPhotos: DeliveryPhoto[] = owners(16).map(({ store, consultant }, row) => {
  const sale = row % 4 === 3 ? passed.filter(sale => sale.store === store && sale.consultant === consultant)[Math.floor(row / 4)] : undefined;
  const on = day(-1 - Math.floor(row / 3));
  return {
    id: String(730_001 + row), store, consultant, at: `${on} 10:${String(59 - (row % 50)).padStart(2, '0')}:00`, latitude: 30.5, longitude: 114.3,
    picture: row % 7 === 5 ? undefined : '/assets/demo/car.jpg',
    address: row % 9 === 6 ? undefined : `东屿省青禾市溪桥区溪桥路${row + 1}号`,
    bound: sale && { actualNo: sale.actualNo, by: consultant, at: `${on} 16:30:00` },
  };
});
