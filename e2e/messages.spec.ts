import type { Page } from '@playwright/test';
import { back, expect, loseAnswer, test } from './phone.ts';

const api = '/assistant/api/v1';
const tab = (page: Page) => page.locator('page-chat');
const row = (page: Page, name: string) => tab(page).getByRole('button', { name });
const chat = (page: Page) => page.locator('page-details');
const box = (page: Page) => page.getByRole('textbox', { name: '消息' });
const badge = (page: Page) => page.locator('nav img[src*="icon-chat-on-badge"]');
const details = (page: Page, card: string) => page.locator('message-card', { hasText: card }).first().getByRole('button', { name: '查看详情' });

async function openChats(page: Page) {
  await page.getByRole('button', { name: '聊天' }).click();
  await expect(row(page, '陶沐')).toBeVisible();
}

test('the tab tells what is new, until it was opened', async ({ page, signIn, failNext }) => {
  await signIn('consultant');
  await openChats(page);
  await expect(badge(page)).toBeVisible();
  await expect(row(page, '系统消息')).toContainText('14');

  // of two quick taps only the first one opens a page, and only that is read
  await tab(page).evaluate(shown => [...shown.querySelectorAll<HTMLElement>('chat-row button')].slice(0, 2).forEach(tapped => tapped.click()));
  await expect(page.locator('page-system-message message-card').first()).toBeVisible();
  await back(page);
  await expect(row(page, '系统消息').locator('b')).toHaveCount(0);
  await expect(row(page, '业务通知').locator('b')).toBeVisible();

  await failNext(`${api}/feedback/resetUnRead/70121004`, { delay: 2000 });
  for (const [name, title, type] of [
    ['系统消息', 'page-system-message', 70121001], ['业务通知', 'page-business-notice', 70121002],
    ['用车专区', 'page-tong-club', 70121003], ['购车专区', 'page-tong-club', 70121004],
  ] as const) {
    await row(page, name).click();
    await expect(page.locator(title).locator('message-card').first()).toBeVisible();
    const counted = page.waitForResponse(`**/unRead/${type}`);
    await back(page);
    await expect(page.locator(title)).toHaveCount(0);
    await counted;
    await expect(row(page, name).locator('b')).toHaveCount(0);
  }
  await expect(badge(page)).toHaveCount(0);

  // another store first empties the feedback
  await expect(row(page, '用车专区')).toContainText('您收到一个问题反馈通知');
  await page.getByRole('button', { name: '首页' }).click();
  await page.evaluate(() => localStorage.setItem('storeSelectInfo', JSON.stringify(JSON.parse(localStorage.getItem('storeList')!)[1])));
  await failNext(`${api}/feedback/getUnifyFeedbackContentListByParam`, { status: 502, times: 2 });
  await page.getByRole('button', { name: '聊天' }).click();
  await expect(row(page, '用车专区')).not.toContainText('您收到一个问题反馈通知');

  // the search looks only at the latest message
  await tab(page).getByRole('button', { name: '搜索' }).click();
  await expect(row(page, '陶沐')).toHaveCount(0);
  await page.getByPlaceholder('搜索').fill('周六上午');
  await expect(row(page, '陶沐')).toBeVisible();
  await expect(row(page, '季遥')).toHaveCount(0);
  await page.getByRole('button', { name: '清除' }).click();
  await expect(row(page, '陶沐')).toHaveCount(0);
  await page.getByRole('button', { name: '取消' }).click();
  await expect(row(page, '季遥')).toBeVisible();
});

test('a customer gets texts, emoji and pictures, and what fails is told', async ({ page, signIn }) => {
  await signIn('consultant');
  await openChats(page);
  await row(page, '陶沐').click();
  const last = chat(page).locator('li').last();
  await expect(last).toContainText('那我周六上午到');

  await box(page).fill('<b>您好</b>');
  await box(page).dispatchEvent('keydown', { key: 'Enter', isComposing: true });
  await expect(box(page)).toHaveValue('<b>您好</b>');
  await chat(page).getByRole('button', { name: '表情' }).click();
  await chat(page).getByRole('button', { name: '[强]' }).click();
  await box(page).press('Enter');
  await expect(last.locator('p')).toHaveText('<b>您好</b>👍');
  await expect(box(page)).toHaveValue('');

  await chat(page).getByRole('button', { name: '更多' }).click();
  await chat(page).getByRole('button', { name: '照片' }).click();
  await page.getByRole('button', { name: '车辆' }).click();
  await expect(last.locator('button img')).toBeInViewport({ ratio: 1 });
  await expect(chat(page).getByRole('button', { name: '照片' })).not.toBeInViewport();
  const sent = () => page.evaluate(() => window.demoPhone!.calls.filter(({ name }) => name === 'messaging.send').map(({ with: [, type, content] }) => [type, content]));
  await expect.poll(sent).toEqual([
    ['RC:TxtMsg', { content: '<b>您好</b>👍', extra: '{"sourceChannel":3}' }],
    ['RC:ImgMsg', { content: expect.any(String), imageUri: expect.stringContaining('/'), extra: '{"sourceChannel":3}' }],
  ]);
  await last.getByRole('button', { name: '查看图片' }).click();
  await page.getByRole('button', { name: '分享' }).click();
  await expect(page.getByText('图片已分享')).toBeVisible();
  await back(page);
  await back(page);

  await page.route('**/demo/phone/chat/token', route => route.abort());
  await chat(page).getByRole('button', { name: '更多' }).click();
  await chat(page).getByRole('button', { name: '拍摄' }).click();
  await page.getByRole('button', { name: '车辆' }).click();
  await expect(page.getByText('获取上传 token 失败')).toBeVisible();
  await page.route('**/demo/phone/chat/*', route => route.abort());
  await box(page).fill('还在吗');
  await chat(page).getByRole('button', { name: '发送' }).click();
  await expect(last).toHaveText(/还在吗\s*发送失败/);
  await page.unrouteAll();
  await chat(page).getByRole('button', { name: '返回' }).click();

  // the history contains the sent messages and the partner's replies, which come a moment later
  await expect(row(page, '陶沐')).toBeVisible();
  await page.waitForTimeout(1500);
  await row(page, '陶沐').click();
  await expect(chat(page).locator('li')).toHaveCount(7);
});

test('messages lead to what they are about', async ({ page, signIn }) => {
  await signIn('consultant');
  await openChats(page);
  await row(page, '系统消息').click();
  const cards = page.locator('page-system-message message-card');
  await cards.last().scrollIntoViewIfNeeded();
  await expect(cards).toHaveCount(14);
  await details(page, '战败驳回').click();
  await expect(page.locator('page-customerDetails')).toContainText('13800000003');
  await back(page);
  await back(page);

  await row(page, '业务通知').click();
  await details(page, '客户回访').click();
  const order = page.frameLocator('iframe');
  await expect(order.locator('main')).toContainText(/GD\d+.*林禾.*经销商.*青禾店/);
  await page.getByRole('button', { name: '关闭' }).click();
  await details(page, '展厅检核').click();
  await order.getByRole('button', { name: '拍照' }).click();
  await page.getByRole('button', { name: '车辆' }).click();
  await expect(order.getByAltText('工单照片')).toBeVisible();
});

test('the store answers what a customer has written', async ({ page, signIn }) => {
  await signIn('consultant');
  await openChats(page);
  await row(page, '用车专区').click();
  const cards = page.locator('page-tong-club message-card');
  await expect(cards).toHaveCount(10);
  for (const held of [20, 25]) {
    await cards.last().scrollIntoViewIfNeeded();
    await expect(cards).toHaveCount(held);
  }
  await details(page, '用车').click();
  const feedback = page.locator('page-problem-feeback');
  const reply = feedback.getByPlaceholder('输入内容');
  const save = feedback.getByRole('button', { name: '提交' });
  await save.click();
  await reply.fill('请明天到店检查');
  await loseAnswer(page, 'feedback/saveFollowRecord');
  await save.click();
  await expect(page.getByText('网络异常')).toBeVisible();
  await expect(reply).toHaveValue('请明天到店检查');
  await expect(feedback.locator('article').last()).toContainText('请明天到店检查'); // so nobody need send it again
  await save.click();
  await expect(page.getByText('提交成功')).toBeVisible();
  await expect(feedback).toHaveCount(0);
  await details(page, '用车').click();
  await expect(feedback.locator('article').last()).toContainText(/林禾 经销商.*请明天到店检查/);
});

test('the address books lead to a letter', async ({ page, signIn }) => {
  await signIn('consultant');
  await page.goto('/?phone#/addressBook1');
  await page.reload();
  const book = page.locator('letter-index');
  const marked = book.locator('nav [aria-current=true]');
  await expect(marked).toHaveText('热');
  await book.getByRole('button', { name: 'L', exact: true }).click();
  await expect(book.getByRole('heading', { name: 'M' })).toBeInViewport();
  await expect(marked).toHaveText('L');
  await book.locator('.list').evaluate(list => (list.scrollTop = 0));
  await expect(marked).toHaveText('热');

  await page.goto('/?phone#/addressBook');
  await page.reload();
  for (let tap = 0; tap < 2; tap++) {
    await book.getByRole('button', { name: '#' }).click();
    await expect(book.getByText('未命名')).toBeInViewport();
    await expect(marked).toHaveText('Z'); // the last group is too short to get to the top
  }
  await page.getByPlaceholder('搜索').fill('陶');
  await expect(book.locator('.contact')).toHaveText(['陶沐']);
});
