/*
 * Checks the list of invitations to the shop: cancelling and moving one, the sections of the tab
 * for all, searching, and the manager's view. The locator helpers take the page and are resolved
 * anew at each use, so a row found by position follows the list as it changes. Three tests also
 * record requests in an array filled by a listener, which is registered before the list is opened
 * so that the first load is seen too. Comparing the whole array proves what was sent and also that
 * nothing else was.
 */
import type { Page } from '@playwright/test';
import { day } from '../demo/clock.ts';
import { back, expect, test } from './phone.ts';

const UPDATE = '/assistant/api/v1/updateReceptionTask';

const list = (page: Page) => page.locator('page-invitations-to-shop');
const rows = (page: Page) => list(page).locator('invitation-row');
const tab = (page: Page, name: string) => list(page).getByRole('tab', { name });
const section = (page: Page, name: string) => list(page).getByRole('button', { name });

async function open(page: Page) {
  await page.getByRole('button', { name: '办公' }).click();
  await page.locator('page-s-office .entries button', { hasText: '邀约到店' }).click();
  // Ten rows are the first load, and waiting for them lets the tests act on a filled list.
  await expect(rows(page)).toHaveCount(10);
}

test('an invitation is cancelled, another one moved', async ({ page, signIn, failNext }) => {
  const sent: object[] = [];
  page.on('request', request => request.url().endsWith(UPDATE) && sent.push(request.postDataJSON()));
  await signIn('consultant');
  await open(page);
  await expect(tab(page, '今日')).toHaveText('今日 25');

  const first = rows(page).first();
  await first.getByRole('button', { name: '取消' }).click();
  await expect(page.locator('ion-alert')).toContainText('确认取消 赵一诺 的邀约任务吗?');
  await page.getByRole('button', { name: '不取消' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  // Declining the question must send nothing, so the array is still empty once the alert has gone.
  expect(sent).toEqual([]);
  await first.getByRole('button', { name: '取消' }).click();
  await failNext(UPDATE, { body: { code: 409, msg: '该邀约已到店，不能修改' } });
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('该邀约已到店，不能修改')).toBeVisible();
  await first.getByRole('button', { name: '取消' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('取消成功')).toBeVisible();
  await expect(first.locator('.tag')).toHaveText('已取消');
  await expect(first.getByRole('button', { name: '修改' })).toHaveCount(0);

  const second = rows(page).nth(1);
  await second.getByRole('button', { name: '修改' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByRole('button', { name: '确定' })).toHaveCount(0);
  // The two requests are the refused cancellation and the one that succeeded. Confirming the date
  // picker without changing the date adds no third.
  expect(sent).toHaveLength(2);
  await second.getByRole('button', { name: '修改' }).click();
  // The first column holds the years. If today is in 2030, this clicks 2032, which surely moves
  // the invitation out of today.
  await page.locator('ion-picker-column').nth(0).getByText(String(Number(day().slice(0, 4)) + 2)).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('修改成功')).toBeVisible();
  await expect(tab(page, '未来')).toHaveText('未来 26');
  // Only the moved invitation leaves today's count, 25 - 1 = 24. The cancelled one is still
  // counted there.
  await expect(tab(page, '今日')).toHaveText('今日 24');
});

test('all invitations stand in sections by outcome, which load on together', async ({ page, signIn }) => {
  const offsets: string[] = [];
  page.on('request', request => request.url().includes('mark=4') && offsets.push(new URL(request.url()).searchParams.get('offset')!));
  await signIn('consultant');
  await open(page);
  await tab(page, '全部').click();
  await expect(section(page, '待接待（63）')).toHaveAttribute('aria-expanded', 'true');
  await expect(rows(page).getByRole('button', { name: '修改' })).toHaveCount(10);

  await section(page, '未到店（12）').click();
  await expect(section(page, '待接待（63）')).toHaveAttribute('aria-expanded', 'false');
  await list(page).locator('ion-content').evaluate((content: HTMLIonContentElement) => content.scrollToBottom());
  await expect(rows(page)).toHaveCount(12);
  await expect(page.getByText('没有更多了')).toBeVisible();
  await expect(rows(page).getByRole('button', { name: '修改' })).toHaveCount(0);
  // One request serves all sections at once. Offset 0 brings up to ten rows for each, and
  // scrolling in the section of 12 asks for offset 10, which adds its last two. The section of 63
  // received its second ten by the same request, so it shows 20 below without being scrolled
  // itself.
  expect(offsets).toEqual(['0', '10']);
  await section(page, '待接待（63）').click();
  await expect(rows(page)).toHaveCount(20);
});

test('a search ends when a customer was looked at, and the same text searches again', async ({ page, signIn }) => {
  const asked: (string | null)[] = [];
  page.on('request', request => request.url().includes('mark=1') && asked.push(new URL(request.url()).searchParams.get('contentQry')));
  await signIn('consultant');
  await open(page);
  await list(page).getByRole('button', { name: '搜索' }).click();
  await list(page).getByPlaceholder('搜索').fill('赵');
  await expect(rows(page).filter({ hasNotText: '赵' })).toHaveCount(0);
  await rows(page).first().getByRole('button').first().click();
  await expect(page.locator('page-customerDetails').getByText('赵一诺').first()).toBeVisible();
  await back(page);
  await list(page).getByPlaceholder('搜索').fill('赵 ');
  // The empty text is the first load. The trailing blank is cut off before sending, and 赵 is asked
  // for a second time because looking at the customer ended the first search.
  await expect.poll(() => asked).toEqual(['', '赵', '赵']);
});

test('a manager looks at the invitations of one consultant and changes none', async ({ page, signIn }) => {
  await signIn('manager');
  await page.getByRole('button', { name: '办公' }).click();
  await page.getByRole('switch', { name: '经理视角' }).click();
  await page.locator('page-s-office .entries button', { hasText: '邀约到店' }).click();
  await page.locator('page-manage-view').getByRole('button', { name: '林禾' }).click();
  await expect(list(page).getByRole('heading', { name: '林禾' })).toBeVisible();
  // A waiting invitation has to be on screen first, since an empty list would have no edit buttons
  // either.
  await expect(rows(page).filter({ hasText: '待接待' }).first()).toBeVisible();
  await expect(rows(page).getByRole('button', { name: '修改' })).toHaveCount(0);
});
