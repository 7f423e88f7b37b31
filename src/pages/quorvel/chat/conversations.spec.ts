import { type ChatMessageData, type Phone, usePhone } from '#platform/phone';
import { conversations } from './conversations';

const listed = vi.fn<() => Promise<{ targetId: string; latest: ChatMessageData }[]>>();
const connect = vi.fn<() => Promise<string>>();
/** Functions that answer the pending requests for profiles, by partner. For null the server fails. */
let profiles: Record<string, (profile: object | null) => void>;

const said = (targetId: string, sentTime: number, content = `said at ${sentTime}`, type = 'RC:TxtMsg') =>
  ({ id: `${targetId}${sentTime}`, targetId, type, content: { content }, sentTime, mine: false });
const chatsWith = (...messages: ChatMessageData[]) => messages.map(latest => ({ targetId: latest.targetId, latest }));
const settle = () => new Promise(resolve => setTimeout(resolve));

async function answer(targetId: string, profile: object | null = { code: 200, data: { nickname: targetId.toUpperCase(), photo: '' } }) {
  profiles[targetId](profile);
  await settle();
}

beforeEach(() => {
  profiles = {};
  vi.stubGlobal('fetch', (url: string) => new Promise(resolve => {
    profiles[new URL(url, 'http://x').searchParams.get('userIdStr')!] = profile => resolve(new Response(JSON.stringify(profile), { status: profile ? 200 : 502 }));
  }));
  localStorage.setItem('storeSelectInfo', '{"code":"S01"}');
  connect.mockReset().mockResolvedValue('7001');
  usePhone({ messaging: { conversations: listed, connect, disconnect: async () => {} } } as unknown as Phone);
});

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

it('shows each partner once, the newest first, in whatever order the profiles come', async () => {
  const chats = conversations();
  const shown = () => chats.rows().map(({ name, message }) => `${name}: ${message}`);
  listed.mockResolvedValue(chatsWith(said('a', 3), said('b', 2, '', 'RC:ImgMsg'), said('c', 1)));
  void chats.load();
  await settle();
  await answer('c');
  void chats.receive(said('a', 5));
  await answer('b');
  await answer('a');
  expect(shown()).toEqual(['A: said at 5', 'B: [图片]', 'C: said at 1']);

  // the row whose profile fails stays as it was; the chat that no longer exists is removed
  listed.mockResolvedValue(chatsWith(said('a', 5), said('b', 6)));
  void chats.load();
  await settle();
  expect(shown()).toEqual(['A: said at 5', 'B: [图片]']);
  await answer('b', { code: 404 });
  await answer('a', { code: 200, data: { nickname: 'new', photo: '/a.svg' } });
  expect(chats.rows()).toEqual([
    expect.objectContaining({ name: 'new', avatar: '/a.svg', time: 5 }),
    expect.objectContaining({ name: 'B', message: '[图片]', avatar: 'assets/sales-icon/avatar.png' }),
  ]);
});

it('asks again at each visit until all chats have come with their profiles', async () => {
  const chats = conversations();
  const visit = async () => {
    void chats.complete();
    await settle();
    return chats.rows().map(({ name, message }) => `${name}: ${message}`);
  };
  listed.mockReset().mockRejectedValueOnce({ code: 1 }).mockResolvedValue(chatsWith(said('a', 3), said('b', 2), said('c', 1)));
  expect(await visit()).toEqual([]);
  await visit();
  await answer('a', null);
  await answer('b');
  await answer('c', { code: 404 });
  expect(await visit()).toEqual([': said at 3', 'B: said at 2']);
  await answer('a');
  await answer('b');
  await answer('c', { code: 404 });
  expect(await visit()).toEqual(['A: said at 3', 'B: said at 2']);
  expect(listed).toHaveBeenCalledTimes(3);
});

it('connects where nothing is connected, once for all who ask, and asks once more', async () => {
  listed.mockReset().mockRejectedValueOnce({ code: 30001 }).mockRejectedValueOnce({ code: 30001 }).mockResolvedValue([]);
  await Promise.all([conversations().load(), conversations().load()]);
  expect(connect).toHaveBeenCalledTimes(1);
  expect(listed).toHaveBeenCalledTimes(4);

  listed.mockReset().mockRejectedValue({ code: 30001 });
  await conversations().load();
  expect(listed).toHaveBeenCalledTimes(2);
});
