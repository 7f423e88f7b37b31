import { pinyin } from 'pinyin-pro';
import type { AddressBookEntry } from '#api/messages';
import type { ContactGroup } from '../letterIndex';

export interface Breed {
  name: string;
  /** The initials of the name; what isn't Chinese in it stays as it is. */
  py: string;
}

const NAMELESS = '#';

export const breedOf = ({ customerName }: AddressBookEntry): Breed => {
  const name = customerName ?? '';
  return { name, py: name.replace(/[\u4e00-\u9fa5]/g, character => pinyin(character, { pattern: 'first', toneType: 'none' }).toUpperCase()) };
};

/** Mind the case: "z" finds no Chinese name. */
export const search = (breeds: Breed[], text: string) => breeds.filter(({ name, py }) => name.includes(text) || py.includes(text));

const titleOf = ({ py }: Breed) => [...py.trim()][0]?.toUpperCase() ?? NAMELESS;

/** By the first initial; whoever has none comes last. */
export function groupsOf(breeds: Breed[]): ContactGroup[] {
  const rank = (title: string) => (title === NAMELESS ? '\uffff' : title);
  const titles = [...new Set(breeds.map(titleOf))].sort((a, b) => (rank(a) < rank(b) ? -1 : 1));
  return titles.map(title => ({ title, items: breeds.filter(breed => titleOf(breed) === title) }));
}
