import { scaled } from '#platform/web';

const LONGEST = 204_800;

/** The small picture that a message carries along: a fifth of the size, as often as it takes. Both are JPEG as base64 text. */
export async function compress(picture: string): Promise<string> {
  const image = new Image();
  image.src = `data:image/jpeg;base64,${picture}`;
  await image.decode();
  const small = scaled(image, 0.2).toDataURL('image/jpeg').split(',')[1];
  return small.length > LONGEST ? compress(small) : small;
}
