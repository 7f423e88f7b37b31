import { bodyOf, type DriveForm, faultOf, newDrive, readDrive } from './driveForm';

const number = '910101199205162028';
const complete: DriveForm = {
  ...newDrive({ planModelName: '宁溪', mobilePhone: '13800000001', potentialCustomersId: 7 }),
  driverVin: 'DEM0000000000001', model: '岚风', driverLicense: number, onImg: '/1.jpg', offImg: '/2.jpg',
};
const ride = { ...complete, type: 20261001 };

it.each<[warning: string | undefined, form: DriveForm, handedOver?: boolean]>([
  [undefined, complete],
  ['请选择试驾类型', { ...complete, type: null }],
  ['请输入姓名', { ...complete, customerName: '', mobilePhone: '' }],
  ['请输入正确的手机号', { ...complete, mobilePhone: '11800000001' }],
  ['请选择试驾车型', { ...complete, driverVin: undefined }],
  ['请输入证件号', { ...complete, driverLicense: '' }],
  ['证件号码不正确', { ...complete, driverLicense: '910101199205162027' }],
  ['请上传证件', { ...complete, offImg: null }],
  [undefined, { ...ride, driverLicense: undefined, onImg: undefined, offImg: undefined }],
  ['证件号码不正确', { ...ride, driverLicense: '1' }],
  [undefined, newDrive({ planModelName: '宁溪', mobilePhone: '13800000001' }), true],
  ['请输入姓名', newDrive({}), true],
])('%s', (warning, form, handedOver) => {
  expect(faultOf(form, handedOver)).toBe(warning);
});

it('sends number and pictures under the names of the paper that the type asks for, and reads them back', () => {
  expect(bodyOf(complete)).toMatchObject({ driveNo: number, fileId3: '/1.jpg', fileId4: '/2.jpg', idNo: null, fileId1: null, fileId2: null });
  expect(bodyOf(ride)).toMatchObject({ driveNo: null, fileId3: null, fileId4: null, idNo: number, fileId1: '/1.jpg', fileId2: '/2.jpg' });

  const served = { driverType: 20261001, protocolCard: number, fileId1: '/1.jpg', fileId3: '/no.jpg', phone: '13800000001' };
  expect(readDrive(served)).toMatchObject({ driverLicense: number, onImg: '/1.jpg', mobilePhone: '13800000001' });
});

it('takes the customer from a reception, else from the opener', () => {
  const flowData = { potentialCustomersId: 7, receptionRecordId: 8, passengerName: '宁溪', mobileNo: '13800000001' };
  expect(newDrive({ flowData, planModelName: '别人' })).toMatchObject({ customerName: '宁溪', flowId: 8, potentialCustomersId: 7 });
  expect(JSON.parse(JSON.stringify(bodyOf(newDrive({}))))).toEqual({
    testPlanId: null, type: '20261002', model: '', idNo: null, fileId1: null, fileId2: null,
  });
});
