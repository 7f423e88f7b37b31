import { TestBed } from '@angular/core/testing';
import type { ActualSalesRecord } from '#api/audits';
import { Navigation } from '#services/navigation/navigation';
import { SaleFields } from '../order/actualSalesInfo/saleFields';
import { isChecked, readRecord, sentRecord } from './record';
import { RecordForm } from './recordForm';

const record: ActualSalesRecord = {
  cusName: '王一', gender: 10021001, ctCode: 20051000, identity: '910101199005121234', province: '东屿省', city: '青禾市', nowCity: '云汀市',
  cusBirthday: '1990-05-12', orderNo: 'S1', vehicleTypeName: 'LF', payTypes: '20121001', loanAmount: 5, remark: null!,
  profession: { code: 0, name: '教师' }, trade: null!,
};

it('reads a sale with its labels: a region shows the parts that it has', () => {
  const { sale, labels } = readRecord(record);
  expect(sale).toMatchObject({ profession: 0, nowProvince: '东屿省', nowCity: '云汀市' });
  expect(sale.trade).toBeUndefined();
  expect(labels).toMatchObject({ profession: '教师', trade: '', province: '东屿省 青禾市', nowProvince: '东屿省 云汀市' });
});

it('sends neither what belongs to the order nor what the choices rule out', () => {
  const { sale } = readRecord(record);
  const sender = { actualNo: 'S1', latitude: 0 };
  expect(sentRecord(sale, sender)).toEqual(expect.objectContaining({ ...sender, cusBirthday: '1990-05-12', profession: 0 }));
  expect(Object.keys(sentRecord({ ...sale, gender: '10021003' }, sender))).not.toEqual(
    expect.arrayContaining([expect.stringMatching(/^(cusBirthday|orderNo|vehicleTypeName|loanAmount|remark|trade)$/)]));
});

it('locks what a checked identity card says, but for what it lacked', () => {
  const { sale } = readRecord({ ...record, cusName: '' });
  const locked = (now = sale) => (['ctCode', 'cusName', 'identity', 'province', 'address'] as const).filter(field => isChecked(field, sale, now));
  expect(locked()).toEqual(['ctCode', 'identity', 'province']);
  expect(locked({ ...sale, cusName: '王' })).toEqual(['ctCode', 'identity', 'province']);
  expect(locked({ ...sale, ctCode: '20051006' })).toEqual([]);
});

it('hints only at what is missing: an electric car has no displacement', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: 200 }));
  TestBed.configureTestingModule({ providers: [{ provide: Navigation, useValue: {} }] });
  const form = TestBed.runInInjectionContext(() => new RecordForm(false));
  form.open(readRecord({ ...record, displacement: 0 }));
  const fields = TestBed.createComponent(SaleFields);
  fields.componentRef.setInput('form', form);
  fields.componentRef.setInput('tab', '车辆信息');
  await fields.whenStable();
  const shown = [...(fields.nativeElement as HTMLElement).querySelectorAll('form-row output')].slice(-2).map(output => output.textContent!.trim());
  expect(shown).toEqual(['自动录入', '0']);
  vi.unstubAllGlobals();
});
