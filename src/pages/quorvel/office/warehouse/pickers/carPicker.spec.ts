import { withTickedFirst } from './carPicker';

it('ticked vehicles head the list, the last one first, and show once', () => {
  const rows = (text: string) => [...text].map(vin => ({ vin }));
  expect(withTickedFirst(rows('ABC'), rows('CD'))).toEqual(rows('CBAD'));
  expect(withTickedFirst(rows('A'), [])).toEqual(rows('A'));
});
