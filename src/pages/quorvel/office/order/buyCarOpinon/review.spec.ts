import type { PurchaseReview } from '#api/delivery';
import { picturesOf, starsOf, verdictOf } from './review';

it.each([
  [5, 5, '很棒'], ['4', 4, '一般'], [3, 3, '一般'], [2, 2, '真差'], [0, 0, '真差'], [6, 0, '一般'], [undefined, 0, '真差'], [null, 0, '真差'],
])('a score of %s has %s stars and is called %s', (score, stars, text) => {
  expect([starsOf(score), verdictOf(score).text]).toEqual([stars, text]);
});

it('shows the pictures of later reviews after those of the first, and none where there are none', () => {
  const later = [{ title: '', text: '', images: [{ path: 'b' }, { path: 'c' }] }, { title: '', text: '' }, { title: '', text: '', images: [{ path: 'd' }] }];
  expect(picturesOf({ channel: '', details: { images: [{ path: 'a' }] }, data: later } as PurchaseReview)).toEqual(['a', 'b', 'c', 'd']);
  expect(picturesOf({ channel: '' })).toEqual([]);
});
