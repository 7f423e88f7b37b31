/*
 * Turns a sale into the shapes its form and lists need, and checks sales that are sent in. A sale
 * is tied to its order by number and to its car by VIN. Its editable data sits in sale.record,
 * which recordOf fills from the order and the car on first use, so the other functions go through
 * recordOf instead of reading the field. Completeness is worked out from the record each time, not
 * stored.
 */
import type { ActualSalesRecord, ActualSalesRow } from '#api/audits';
import type { ActualSalesBody, VehicleInfo } from '#api/delivery';
import type { SalesDict } from '#api/lookups';
import { isValidMobileNumber } from '#services/checks';
import { sameCode } from '#services/codeDictionaries';
import { Gender, PurchaseMode, SaleStatus } from '#services/codes';
import { refuse, textsOf, type Ask } from './api.ts';
import { orderRow, vehicleDataOf } from './orders.ts';
import type { Car, Sale } from './records.ts';
import { saleDict } from './seed/deliveries.ts';
import { modelOf, type World } from './world.ts';

/**
 * The fields that hold a code from the dictionary; servedSale labels exactly these.
 */
const choices = Object.keys(saleDict) as (keyof SalesDict)[];

/** The normal state of a sale. */
const ordinary = 14041031;

/** The fields that a complete sale needs. */
const required: (keyof ActualSalesBody)[] = [
  'cusName', 'gender', 'phone', 'ctCode', 'positivePicture', 'identity', 'province', 'city', 'county', 'address', 'vehicleUse', 'vehicleUseDetail',
  'useNature', 'buyTypes', 'insurance', 'payTypes', 'dateOfIssue', 'vehiclePrice', 'totalCost',
];
/**
 * Added to the required fields only when the sale is paid in instalments.
 */
const requiredOfLoan: (keyof ActualSalesBody)[] = ['firstPayAmount', 'ratio', 'loanTerm', 'loanMethods'];

/**
 * The model, its vehicle data and the car's colour must all exist in world, because the lookups
 * are asserted; a missing one throws.
 */
export function vehicleInfoOf(world: World, car: Car): VehicleInfo {
  // A car's named model, if set, wins over its own model for everything below.
  const model = modelOf(world, { model: car.named ?? car.model })!;
  const { modelNum, vehicleConfig, displacement, seating } = vehicleDataOf(world, model.id)!;
  // The engine and certificate numbers share the end of the VIN: 012345 gives F012345 and
  // HG012345.
  const number = car.vin.slice(-6);
  return {
    vin: car.vin, vsn: `WL${model.id}${car.color}`, seriesName: model.seriesName, modelName: model.name, modelCode: modelNum, modelNumber: modelNum,
    vehicleConfig, vehicleTypeName: model.seriesCode, color: model.colors.find(({ id }) => id === car.color)!.name, colorSimple: car.color,
    engineNumber: `F${number}`, qualifiedNumber: `HG${number}`, madeDate: car.arrivedAt, baseCode: 'B01', numberOfSeats: seating, engineCapacity: displacement,
  };
}

export const orderOfSale = (world: World, { actualNo }: Sale) => world.orders.find(({ orderNo }) => orderNo === actualNo)!;

/** The saved record of a sale. Those of the seed's sales are created when they are first requested. */
export function recordOf(world: World, sale: Sale): ActualSalesBody {
  // Stores the new record on the sale, so later calls return the same object and edits to it are
  // kept.
  return (sale.record ??= firstRecord(world, sale));
}

function firstRecord(world: World, sale: Sale): ActualSalesBody {
  const { record } = orderOfSale(world, sale);
  const { cusName, gender, phone, ctCode, identity, positivePicture, province, city, county, address, cusBirthday, resource, ttbId, payMode } = record;
  // The form calls these two fields seating and displacement, so they are renamed and kept out of
  // the spread below.
  const { numberOfSeats: seating, engineCapacity: displacement, ...vehicle } = vehicleInfoOf(world, world.cars.find(({ vin }) => vin === sale.vin)!);
  const first = (name: keyof SalesDict) => saleDict[name][0].codeId;
  const price = Number(record.buyTotal);
  // The total adds 5200 to the price, so 100000 gives 105200. An unfinished sale lacks insurance
  // and dateOfIssue, both of which are required, and so isComplete reports it as incomplete. The
  // loan fields come with instalments alone, matching requiredOfLoan.
  return {
    cusName, gender, phone, ctCode, identity, positivePicture, province, city, county, address, addressInfo: address, cusBirthday, resource, ttbId,
    ...vehicle, seating, displacement, vehicleUse: record.vehicleUse, payTypes: payMode, vehiclePrice: price, totalCost: price + 5200,
    profession: first('profession'), vehicleUseDetail: first('vehicleUseDetail'), useNature: first('useNature'), buyTypes: first('buyTypes'),
    ...(!sale.unfinished && { insurance: first('insurance'), dateOfIssue: sale.createdAt.slice(0, 10) }),
    ...(sameCode(payMode, PurchaseMode.instalments) && {
      firstPayAmount: 30000, ratio: first('ratio'), loanTerm: first('loanTerm'), loanMethods: first('loanMethods'), loanAmount: '余款', serviceCharge: '1200',
    }),
  };
}

export function isComplete(record: ActualSalesBody): boolean {
  // A birthday is needed unless the buyer's gender code is that of a unit.
  const fields = [
    ...required, ...(sameCode(record.payTypes, PurchaseMode.instalments) ? requiredOfLoan : []),
    ...(sameCode(record.gender, Gender.unit) ? [] : ['cusBirthday' as const]),
  ];
  // Null, an empty text and mere spaces count as missing, while the number 0 counts as filled in
  // because it becomes '0'.
  return fields.every(field => String(record[field] ?? '').trim());
}

/** The sale as its form loads it, with labels for the codes. */
export function servedSale(world: World, sale: Sale): ActualSalesRecord {
  const record = recordOf(world, sale);
  const { customerId, salesName } = orderRow(world, orderOfSale(world, sale));
  const labelled = choices.map(name => {
    // Both codes are compared as text, so 1 matches '1'. A code that isn't in the dictionary is
    // served as null.
    const chosen = saleDict[name].find(({ codeId }) => String(codeId) === String(record[name]));
    return [name, chosen ? { code: chosen.codeId, name: chosen.codeCnDesc } : null];
  });
  // The order of the spreads matters: the labelled objects replace the plain codes of the record,
  // and the sale's own numbers and VIN come last.
  return {
    ...record, ...Object.fromEntries(labelled), actualNo: sale.actualNo, orderNo: sale.actualNo, customerId, salesManId: sale.consultant, salesName,
    vin: sale.vin,
  };
}

/** The sale in a list, with the fields that a new delivery sheet needs. Some rows lack source, consultant and invoice. */
export function saleRow(world: World, sale: Sale): ActualSalesRow {
  const { actualNo, audit, vin, createdAt, auditedAt, change, identified } = sale;
  const record = recordOf(world, sale);
  const { cusName: custName, gender, phone, resource, vehicleConfig, color, seating, displacement, vehiclePrice, totalCost } = record;
  const { customerId, modelName, modelNum, isDeliveryFinish, invoiceCode, salesName } = orderRow(world, orderOfSale(world, sale));
  // A rejected audit outweighs identification in actStatus. applyUpdate stays undefined without a
  // change request, and is the number 1 if it was rejected and the text '0' otherwise. The nulls
  // must come last to replace the values above; they apply to numbers such as 16, which leaves 5
  // when divided by 11.
  return {
    actualNo, orderNo: actualNo, customerId, custName: custName!, gender, phone: phone!, resource, vin, vehicleConfig, modelName, modelNum, color, seating,
    displacement, vehiclePrice: vehiclePrice as number, totalCost: totalCost as number, salesName, createTime: createdAt, checkDate: auditedAt, time: createdAt,
    actStatus: audit === 'rejected' ? SaleStatus.rejected : identified ? String(SaleStatus.identified[0]) : ordinary,
    isComplete: isComplete(record), applyUpdate: change && (change.rejected ? 1 : '0'),
    isComment: world.reviews[vin] ? '1' : '0', invoiceCode, isDeliveryFinish: String(isDeliveryFinish),
    ...(Number(actualNo.slice(2)) % 11 === 5 && { resource: null!, salesName: null!, invoiceCode: null! }),
  };
}

/** Whether a search for the end of the VIN, the buyer's name or phone number finds the sale. */
export function isFound(world: World, sale: Sale, text: string): boolean {
  const { cusName = '', phone = '' } = recordOf(world, sale);
  // Matches any part of the three values, and an empty text finds every sale.
  return [cusName, phone, sale.vin].some(value => value.includes(text));
}

/** Returns the sent sale. Refuses it if there is no buyer. */
export function checkedSale({ body }: Ask): ActualSalesBody {
  // Other gaps are let through, so a sale can be saved half filled; isComplete reports them later.
  // The body itself is returned, not a copy.
  const { cusName, phone } = textsOf(body);
  return cusName && isValidMobileNumber(phone) ? (body as ActualSalesBody) : refuse(400, '请填写姓名和手机号');
}
