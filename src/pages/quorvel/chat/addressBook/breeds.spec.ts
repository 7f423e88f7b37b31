import type { AddressBookEntry } from '#api/messages';
import { breedOf, groupsOf, search } from './breeds';

const breeds = [undefined, '周禾', 'amy陈', '陈2', '赵屿'].map(customerName => breedOf({ customerName } as AddressBookEntry));

it('groups customers by their initials, those without a name last', () => {
  expect(groupsOf(breeds).map(({ title, items }) => title + items.map(({ name }) => name).join())).toEqual(['Aamy陈', 'C陈2', 'Z周禾,赵屿', '#']);
});

it.each([['Z', 2], ['z', 0], ['amyC', 1], ['陈', 2], ['', 5]])('finds by names and initials, minding the case: %s', (text, count) => {
  expect(search(breeds, text)).toHaveLength(count);
});
