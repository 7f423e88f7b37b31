import { pinyin } from 'pinyin-pro';
import type { AddressBookEntry } from '#api/messages';
import type { ContactGroup } from '../letterIndex';

export interface Breed {
  name: string;
  /** The initials of the name. Characters that aren't Chinese stay as they are. */
  py: string;
}

const NAMELESS = '#';

export const breedOf = ({ customerName }: AddressBookEntry): Breed => {
  const name = customerName ?? '';
  return { name, py: name.replace(/[\u4e00-\u9fa5]/g, character => pinyin(character, { pattern: 'first', toneType: 'none' }).toUpperCase()) };
};

/** Upper and lower case differ, so "z" finds no Chinese name. */
export const search = (breeds: Breed[], text: string) => breeds.filter(({ name, py }) => name.includes(text) || py.includes(text));

const titleOf = ({ py }: Breed) => [...py.trim()][0]?.toUpperCase() ?? NAMELESS;

/** Groups by the first initial. Names without one come last. */
export function groupsOf(breeds: Breed[]): ContactGroup[] {
  const rank = (title: string) => (title === NAMELESS ? '\uffff' : title);
  const titles = [...new Set(breeds.map(titleOf))].sort((a, b) => (rank(a) < rank(b) ? -1 : 1));
  return titles.map(title => ({ title, items: breeds.filter(breed => titleOf(breed) === title) }));
}
