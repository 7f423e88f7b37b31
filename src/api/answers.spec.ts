import { toast } from '#services/dialogs/toast';
import { refuse, underAnyCode } from './answers';
import { type ApiResponse, get } from './client';

beforeEach(() => {
  document.querySelectorAll('ion-toast, #alertMask').forEach(shown => shown.remove()); // also those of other files' tests
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
});
afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

const toasts = () => [...document.querySelectorAll('ion-toast')].map(({ message }) => message);
const shownToasts = async () => {
  await new Promise(resolve => setTimeout(resolve, 20));
  return toasts();
};

it.each([
  [{ code: 409, msg: '已锁定' }, '', ['已锁定']],
  [{ code: 409, msg: null }, '', ['出错了']],
  [{ code: 201, msg: '已存在' }, '已存在', []],
  [{ code: 201, msg: null }, '', ['出错了']],
  [{ code: '500', msg: '空指针' }, '服务器开小差', []],
])('the refusal %j is told once, as the banner "%s" or the toasts %j', async (body, banner, told) => {
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify(body)));
  expect(refuse(await get('any'))).toBe(true);
  expect(document.getElementById('alertMask')?.textContent ?? '').toBe(banner);
  expect(await shownToasts()).toEqual(told);
});

it.each([
  [{ code: 300, data: [{}] }, 200],
  [{ data: { data: [{}] } }, 200],
  [{ code: 300, data: '/portrait' }, 200],
  [{ code: 300, data: { auditState: '待审核' } }, 200],
  [{ code: 300, data: [] }, 300],
  [{ code: 300, data: { data: null } }, 300],
  [{ code: 300, data: null }, 300],
])('an endpoint that sends its content under any code has succeeded once there is some: %j', async (served, code) => {
  expect(await underAnyCode(Promise.resolve(served as ApiResponse))).toEqual({ ...served, code });
});

it('a success without a text doesn\'t read like a failure', async () => {
  toast.success(null);
  toast.success('已分配');
  expect(await shownToasts()).toEqual(['操作成功', '已分配']);
});
