import { linkIn, mediaOf, readReply } from './media';

const reply = (content: string) => readReply({ create_user: '', create_time: '', content });
const [picture, sound, film] = ['https://a.example/1.jpg', 'http://a.example/2.mp3', 'https://a.example/3.mp4'];

it('sorts files by what shows them', () => {
  const urls = [picture, sound, film, 'x.png', 'jpg-of.mp4', ''];
  expect(mediaOf([...urls.map(url => ({ url })), {}, null])).toEqual({ imgs: [picture, 'jpg-of.mp4'], audios: [sound], videos: [film] });
  expect([mediaOf(null).imgs, mediaOf('').imgs]).toEqual([[], []]);
});

it('takes the files of a reply out of its audio tags', () => {
  expect(reply(`请看<AUDIO controls src="${film}"></audio><audio src="${picture}"/>谢谢`)).toMatchObject({
    content: '请看</audio>谢谢', media: { imgs: [picture], audios: [], videos: [film] },
  });
  for (const tag of [`<audio src='${sound}'>`, `<audio src=${sound}>`, '<audio>', '<audio src="x.mp3">']) {
    expect(reply(`${tag}好`)).toMatchObject({ content: '好', media: { imgs: [], audios: [], videos: [] } });
  }
  expect(reply('<p>好</p>').media).toBeUndefined();
  expect(readReply({ create_user: '', create_time: '', content: null as never }).media).toBeUndefined();
});

it.each([
  [`<a href="${picture}">图</a>`, picture],
  [`见(${picture})`, picture],
  [`<img src="${picture}?a=1&amp;b=2">`, `${picture}?a=1&b=2`],
  [`见 ${picture}`, undefined],
  [null, undefined],
])('finds the link in %s', (html, link) => expect(linkIn(html)).toBe(link));
