import { back, expect, test } from './phone.ts';

const customer = { text: '客户有新的跟进', url: 'CustomerDetails', custId: 1 };

test('a tapped notification opens its page over the tab, and back closes it', async ({ page, signIn }) => {
  await signIn('consultant');
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible();
  await page.evaluate(notice => window.demoPhone!.notify(notice), customer);
  await page.getByText(customer.text).click();
  await expect(page.locator('page-customerDetails')).toBeInViewport();
  await expect(page.getByRole('button', { name: '首页' })).not.toBeInViewport();
  await back(page);
  await expect(page.getByRole('button', { name: '首页' })).toBeInViewport();
});

test('the browser\'s back button goes back in the app, and leaves it from the first tab', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.goto('/');
  await page.getByRole('button', { name: '潜客' }).click();
  const list = page.locator('page-mp-potential-customer');
  await list.locator('customer-row').first().click();
  await expect(page.locator('page-customerDetails')).toBeInViewport();
  await page.goBack();
  await expect(list).toBeInViewport();
  await page.goForward(); // to nowhere
  await page.goBack();
  await expect(page.locator('page-home')).toBeInViewport();
  await page.goBack();
  await expect(page.getByText('再按一次退出应用')).toBeVisible();
  await page.goBack();
  await page.waitForURL('/?phone');
});

test('the browser\'s back button also leaves the sign-in page', async ({ page }) => {
  await page.goto('/demo/event');
  await page.goto('/');
  await page.getByPlaceholder('请输入账号').click();
  await page.goBack();
  await expect(page.getByText('再按一次退出应用')).toBeVisible();
  await page.goBack();
  await page.waitForURL('/demo/event');
});

test('the back button and notifications find the first tab also where only another store brought it', async ({ page, signIn }) => {
  await signIn('consultant');
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible();
  await page.evaluate(() => {
    const menu = JSON.parse(localStorage.getItem('menu')!);
    localStorage.setItem('menu', JSON.stringify({ ...menu, menuList: menu.menuList.slice(1) }));
  });
  await page.reload();
  await expect(page.locator('page-s-office')).toBeVisible();
  await page.getByRole('button', { name: '我的' }).click();
  await page.getByRole('button', { name: '切换门店' }).click();
  await page.getByRole('radio', { name: '云汀店' }).click();
  await expect(page.getByRole('heading', { name: '我的' })).toBeInViewport();

  await back(page);
  await page.evaluate(notice => window.demoPhone!.notify(notice), customer);
  await page.getByText(customer.text).click();
  await expect(page.locator('page-customerDetails')).toBeInViewport();
  await back(page);
  await expect(page.locator('page-home')).toBeInViewport();
  await expect(page.locator('page-home .tiles button').first()).toBeVisible();
});

test('a notification asks before what was typed goes, also below other pages', async ({ page, signIn }) => {
  const open = async (text: string, url?: string) => {
    await page.evaluate(notice => window.demoPhone!.notify(notice), { text, url, custId: 100001 });
    await page.getByText(text).click();
  };
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /线索转化/ }).click();
  await page.getByRole('button', { name: '自建' }).click();
  const name = page.locator('page-create-clue').getByLabel('姓名');
  await name.fill('王小明');
  await open('客户有新的跟进', 'CustomerDetails');
  await expect(page.locator('page-customerDetails')).toBeInViewport();
  await open('您有一条新的厂发线索');
  await page.getByRole('button', { name: '否' }).click();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await back(page);
  await expect(name).toBeInViewport();
  await expect(name).toHaveValue('王小明');

  await open('您有一条新的自建线索');
  await page.getByRole('button', { name: '是', exact: true }).click();
  await expect(page.getByRole('button', { name: '办公' })).toBeInViewport();
});

test('a notification without a page waits for what is being saved, and then asks nothing about it', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await page.getByRole('button', { name: '我的' }).click();
  await page.getByRole('button', { name: '意见反馈' }).click();
  await page.getByRole('button', { name: '我要吐槽' }).click();
  await page.getByPlaceholder('输入内容').fill('怎样导出名单？');
  await failNext('/assistant/api/v1/customervoice/insertQuestion', { delay: 1500 });
  await page.getByRole('button', { name: '提交' }).click();
  await page.evaluate(() => window.demoPhone!.notify({ text: '您有一条新的厂发线索' }));
  await page.getByText('您有一条新的厂发线索').click();
  await expect(page.locator('page-feedback')).toHaveCount(0);
  await expect(page.getByRole('button', { name: '退出登录' })).toBeInViewport();
});

test('a notification without a page asks nothing about what is saved and waits for the signature', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('button', { name: /订单任务/ }).click();
  await page.getByRole('tab', { name: /已配车/ }).click();
  await page.locator('order-row:visible').filter({ hasText: '未完成电子交车单' }).first().getByRole('button', { name: '电子交车单' }).click();
  const sheet = page.locator('page-delivery-confirmation');
  await sheet.locator('textarea').fill('周末交车');
  await sheet.getByRole('button', { name: '上传图片' }).click();
  await page.getByRole('button', { name: '相册' }).click();
  await page.getByRole('dialog', { name: '相册' }).getByRole('button', { name: '驾驶证' }).click();
  await expect(sheet.getByRole('button', { name: '查看图片' })).not.toHaveCount(0);
  await sheet.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('扫码打开小程序签字')).toBeVisible();
  await page.evaluate(() => window.demoPhone!.notify({ text: '您有一条新的厂发线索' }));
  await page.getByText('您有一条新的厂发线索').click();
  await expect(sheet).toHaveCount(0);
});

test('a forced update stays in the way, whatever page comes, until it is answered', async ({ page, request, signIn }) => {
  let refuse = () => {};
  const refused = new Promise<void>(resolve => (refuse = resolve));
  await request.put('/demo/tokenLife', { data: { seconds: 3600 } });
  await signIn('consultant');
  await page.evaluate(() => window.demoPhone!.set({ version: 'forced', number: '' }));
  await page.route('**/openid-connect/token', async route => {
    await refused;
    await route.fulfill({ status: 400 });
  });
  await page.reload();
  const question = page.getByText('发现新版本,是否立即升级？');
  await expect(question).toBeVisible();
  await page.evaluate(notice => window.demoPhone!.notify(notice), customer);
  await page.getByText(customer.text).click();
  await expect(page.locator('page-customerDetails')).toBeVisible();
  await expect(question).toBeVisible();
  refuse();
  await expect(page.locator('page-s-login')).toBeVisible();
  await expect(page.locator('page-s-tabs')).toHaveCount(0);
  await expect(question).toBeVisible();
  await back(page);
  await expect(question).toHaveCount(0);
});

test('a sign-out from elsewhere closes everything of the user', async ({ page, signIn }) => {
  await signIn('consultant');
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible();
  await page.evaluate(() => window.demoPhone!.set({ number: '' })); // so that no one-tap sign-on covers the page
  await page.evaluate(() => window.demoPhone!.message('logout'));
  await expect(page.getByText('您的账户已在另一台设备登录')).toBeVisible();
  await expect(page.locator('page-s-login')).toBeVisible();
  await expect(page.locator('page-s-tabs')).toHaveCount(0);
  expect(await page.evaluate(() => window.demoPhone!.calls.some(call => call.name === 'messaging.disconnect'))).toBe(true);
  await page.evaluate(notice => window.demoPhone!.notify(notice), customer);
  await page.getByText(customer.text).click();
  await page.waitForTimeout(1000);
  await expect(page.locator('ion-nav .ion-page')).toHaveCount(1);
});

test('what one user began neither goes on nor stands in the way under the next', async ({ page, signIn }) => {
  test.setTimeout(60_000);
  const pay = async () => {
    await page.evaluate(() => {
      const stores: { code: string }[] = JSON.parse(localStorage.getItem('storeList')!);
      localStorage.setItem('storeSelectInfo', JSON.stringify(stores.find(({ code }) => code === 'S02')));
      localStorage.setItem('directStore', 'true');
    });
    await page.getByRole('button', { name: '办公' }).click();
    await page.getByRole('button', { name: /订单任务/ }).click();
    await page.getByRole('button', { name: '支付' }).first().click();
  };
  let answer = () => {};
  const late = new Promise<void>(resolve => (answer = resolve));
  await page.route(/chat\/picture|payView/, async route => {
    await late;
    await route.continue();
  });
  await signIn('consultant');
  await page.evaluate(() => window.demoPhone!.set({ number: '' }));
  await page.getByRole('button', { name: '聊天' }).click();
  await page.getByRole('button', { name: '陶沐' }).click();
  await page.getByRole('button', { name: '更多' }).click();
  await page.getByRole('button', { name: '照片' }).click();
  await page.getByRole('button', { name: '车辆' }).click();
  await back(page);
  await pay();
  await page.evaluate(() => window.demoPhone!.message('logout'));

  await page.getByPlaceholder('请输入账号').fill('manager');
  await page.getByPlaceholder('请输入密码').fill('demo');
  await page.getByRole('button', { name: '登录', exact: true }).click();
  await expect(page.locator('page-start')).toBeVisible();
  answer();
  await page.getByRole('button', { name: '开启' }).click();
  await pay();
  await expect(page.getByRole('button', { name: '付款码' })).toBeVisible();
  expect(await page.evaluate(() => window.demoPhone!.calls.filter(({ name }) => name === 'messaging.send'))).toEqual([]);
});

test('an answer that ends the session starts the app anew at the sign-in page', async ({ page, signIn, failNext }) => {
  await failNext('/assistant/api/v1/message/searchData/unRead/', { body: { code: 401, msg: '' } });
  await signIn('consultant');
  await expect(page.locator('page-s-login')).toBeVisible();
  expect(await page.evaluate(() => localStorage.getItem('access_token'))).toBeNull();
});

test('a page opened by its address leads back to the tabs, or is one of them', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.goto('/?phone#/orderDetails');
  await page.reload();
  await page.getByRole('button', { name: '返回' }).click();
  await expect(page.locator('page-home')).toBeInViewport();
  await page.goto('/?phone#/chat');
  await page.reload();
  await expect(page.locator('page-chat')).toBeInViewport();
  await expect(page.getByRole('button', { name: '聊天' })).toHaveAttribute('aria-current', 'true');
});

test('the last buttons of a page lie above the line that phones without a home button show there', async ({ page, signIn }) => {
  await signIn('consultant');
  for (const [address, last] of [['details', '表情'], ['signature', '重签'], ['moveLibApply', '移库取消'], ['managerTestDriveRecord', '历史记录']]) {
    await page.goto(`/?phone=${address}#/${address}`);
    await page.addStyleTag({ content: 'html { --safe-area-inset-top: 59px; --safe-area-inset-bottom: 34px; }' });
    const { y, height } = (await page.getByRole('button', { name: last }).boundingBox())!;
    expect(y + height, address).toBeLessThanOrEqual(page.viewportSize()!.height - 34);
  }
});

test('quick actions open the personal codes on iOS, above a manager who goes on as one', async ({ page, signIn }) => {
  await signIn('manager');
  await page.evaluate(() => window.demoPhone!.set({ kind: 'ios' }));
  await page.reload();
  await expect.poll(() => page.evaluate(() => window.demoPhone?.quickActions.map(action => action.title))).toEqual(['企微个人码', '新恒川个人码', '桐桐邦个人码']);
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('switch', { name: '经理视角' }).click();
  await page.getByRole('button', { name: '潜客跟进' }).click();
  await expect(page.locator('page-manage-view')).toBeInViewport();
  await page.evaluate(() => window.demoPhone!.press('qrcode1'));
  await expect(page.locator('app-root > ion-app > ion-nav > .ion-page')).toHaveCount(2);
  await back(page);
  await expect(page.locator('page-manage-view')).toBeInViewport();
  await back(page);
  await expect(page.getByRole('switch', { name: '经理视角' })).toBeChecked();
});
