import type { Page } from '@playwright/test';
import { back, expect, pick, test } from './phone.ts';

async function open(page: Page, entry: RegExp) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: entry }).click();
}

test('a contract is drawn up from its order, refused, saved, signed and then only shown', async ({ page, signIn, request, failNext }) => {
  test.setTimeout(90_000);
  await signIn('consultant');
  await open(page, /订单任务/);
  const list = page.locator('page-order');
  await list.getByRole('tab', { name: /已配车/ }).click();
  await expect(list.getByRole('button', { name: '换车' }).first()).toBeVisible();
  const form = page.locator('page-order-details');
  const contract = page.locator('page-purchase-contract');
  const confirm = contract.getByRole('button', { name: '确认' });
  for (const row of await list.locator('order-row:visible .name').all()) {
    const loaded = page.waitForResponse(/getOrderInfo/);
    await row.click();
    const { data: { isSignContract } } = await (await loaded).json();
    if (isSignContract === '0') {
      break;
    }
    await back(page);
    await expect(form).toHaveCount(0);
  }
  // its choices count, whatever the code
  await page.route('**/getContractDict', async route => route.fulfill({ json: { ...await (await route.fetch()).json(), code: 300 } }));
  await form.getByRole('button', { name: '购车合同签署' }).click();
  await expect(contract.locator('form-row').filter({ hasText: 'VIN' })).toContainText('DEM0');
  await contract.getByRole('button', { name: '全款', exact: true }).click();
  for (const name of [/职业/, /购买类型/, /支付渠道/, /全款方式/, /到账日期/]) {
    await contract.getByRole('button', { name }).click();
    await pick(page);
  }
  await contract.getByLabel('应付款合计', { exact: false }).first().fill('98000.5');
  await contract.getByLabel('全款合计').fill('98000.5');
  await expect(confirm).not.toHaveClass(/ready/);
  await contract.getByLabel('收银员').fill('苏芮');
  await expect(confirm).toHaveClass(/ready/);

  await contract.getByRole('button', { name: '分期', exact: true }).click();
  await expect(confirm).not.toHaveClass(/ready/);
  await contract.getByRole('button', { name: /分期期限/ }).click();
  await pick(page, '60期');
  await contract.getByRole('button', { name: '全款', exact: true }).click();
  await failNext('/assistant/api/v1/saveVehicleContract', { body: { code: 409, msg: '该合同正在处理' } });
  await confirm.click();
  await expect(page.getByText('该合同正在处理')).toBeVisible();
  await contract.getByRole('button', { name: '分期', exact: true }).click();
  await expect(contract.getByRole('button', { name: /分期期限/ })).toContainText('60期');
  await contract.getByRole('button', { name: '全款', exact: true }).click();

  const sent = page.waitForRequest(/saveVehicleContract$/);
  await confirm.dblclick();
  const { orderNo, ...body } = (await sent).postDataJSON();
  expect(body).toMatchObject({ total: 98000.5, loanTerm: '', otherService: [] });
  await expect(page.getByText('扫码打开小程序签字')).toBeVisible();
  await back(page);
  await expect(page.getByText('扫码打开小程序签字')).toHaveCount(0);
  await contract.getByLabel('收银员').fill('乔黎');
  await failNext('/assistant/api/v1/getOrderInfo', { body: { code: 200, data: null } });
  await confirm.click();
  await expect(page.getByText('网络异常')).toBeVisible();
  await failNext('/assistant/api/v1/getOrderInfo', { body: { code: 200, data: { isSignContract: '0' } } });
  await confirm.click();
  await page.getByText('扫码打开小程序签字').click();
  await expect(contract).toHaveCount(0);

  await request.post('/demo/event', { data: { name: 'signContract', id: orderNo } });
  await form.getByRole('button', { name: '购车合同签署' }).click();
  await expect(contract.getByAltText('客户签名')).toBeVisible();
  await expect(contract.getByLabel('收银员')).toBeDisabled();
  await expect(confirm).toHaveCount(0);
});

test('what an instalment application waits for: its contract, its web page, its invoice', async ({ page, signIn, failNext }) => {
  test.setTimeout(90_000);
  await signIn('consultant');
  await open(page, /分期订单/);
  const list = page.locator('page-order-by-stages');
  const rows = list.locator('order-row');
  await expect(rows).toHaveCount(20);
  const first = async (text: string) => rows.filter({ hasText: (await rows.filter({ hasText: text }).first().getByText('DEM0').textContent())! });

  const waiting = await first('放款资料待完善');
  const contract = page.locator('page-purchase-contract');
  await failNext('/assistant/api/v1/getPurchaseContractByOrderNo', { status: 503 });
  await waiting.getByRole('button', { name: '完善' }).click();
  await contract.getByRole('button', { name: '重新加载' }).click();
  await expect(contract.getByLabel('分期首付款')).toBeDisabled();
  await contract.getByLabel('收银员').fill('乔黎');
  await contract.getByRole('button', { name: '确认' }).click();
  await page.getByText('扫码打开小程序签字').click();
  await expect(contract).toHaveCount(0);
  await expect(waiting).toContainText('已签约，待放款');

  const incomplete = await first('改良待完善');
  await incomplete.getByRole('button', { name: '完善' }).click();
  await page.frameLocator('iframe').getByRole('button', { name: '确认' }).click();
  await expect(page.frameLocator('iframe').getByText('已完成')).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click();
  await expect(incomplete).toContainText('审核中');

  const paid = await first('上传发票');
  await paid.locator('.name').click();
  await expect(page.locator('page-stage-proress li.over')).toHaveCount(5);
  await back(page);
  await paid.getByRole('button', { name: '上传发票' }).click();
  await page.getByRole('button', { name: '开始拍摄' }).click();
  const camera = page.locator('page-shot-fapiao');
  await expect(page.locator('body > img')).toBeVisible();
  await back(page);
  await page.getByRole('button', { name: '暂不退出' }).click();
  let registered = 0;
  page.on('request', sent => (registered += Number(sent.url().endsWith('gmacStagingApply'))));
  await failNext('/assistant/api/v1/gmacStagingApply', { body: { code: 409, msg: '请稍后再试' } });
  await camera.getByRole('button', { name: '确认拍摄' }).click();
  await expect(page.getByText('请稍后再试')).toBeVisible();
  await camera.getByRole('button', { name: '确认拍摄' }).click();
  await expect(page.getByText('上传发票成功')).toBeVisible();
  await camera.getByRole('button', { name: '确认拍摄' }).click();
  await expect(camera).toHaveCount(0);
  await expect(list).toBeVisible();
  await expect(page.locator('page-upload-fapiao')).toHaveCount(0);
  expect(registered).toBe(2);
  await expect(paid).toContainText('已上传发票');
});

test('what is saved under a notification\'s page goes on once the user is back', async ({ page, signIn, failNext }) => {
  test.setTimeout(60_000);
  await signIn('consultant');
  await open(page, /分期订单/);
  const list = page.locator('page-order-by-stages');
  const returnLater = async (path: string, custId: string) => {
    await page.evaluate(id => window.demoPhone!.notify({ text: `跟进${id}`, url: 'CustomerDetails', custId: id }), custId);
    const answered = page.waitForResponse(answer => answer.url().endsWith(path));
    await page.getByText(`跟进${custId}`).dispatchEvent('click'); // notifications lie above the busy indicator
    await expect(page.locator('page-customerDetails')).toBeVisible();
    await answered;
    await expect(page.locator('ion-loading')).toHaveCount(0);
    await page.waitForTimeout(2000);
    await expect(page.getByText('扫码打开小程序签字')).toHaveCount(0);
    await back(page);
  };

  await failNext('/assistant/api/v1/saveVehicleContract', { delay: 1500 });
  await list.locator('order-row').filter({ hasText: '放款资料待完善' }).first().getByRole('button', { name: '完善' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await returnLater('saveVehicleContract', '100006');
  await page.getByText('扫码打开小程序签字').click();
  await expect(page.locator('page-purchase-contract')).toHaveCount(0);

  const choose = async () => {
    await page.getByRole('button', { name: '从相册上传' }).click();
    await page.getByRole('button', { name: '发票', exact: true }).click();
  };
  await list.getByRole('button', { name: '上传发票' }).first().click();
  await failNext('/assistant/api/v1/files/type/base64/upload', { body: { code: 200, data: {} } });
  await choose();
  await expect(page.getByText('上传发票失败，请重试！')).toBeVisible();
  await failNext('/assistant/api/v1/gmacStagingApply', { delay: 1500 });
  await choose();
  await returnLater('gmacStagingApply', '100007');
  await expect(page.locator('page-upload-fapiao')).toHaveCount(0);
  await expect(list).toBeVisible();
});
