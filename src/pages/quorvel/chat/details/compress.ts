import { scaled } from '#platform/web';

const LONGEST = 204_800;

/** Makes the preview for a picture message, by scaling to a fifth until it is small enough. Both are base64 JPEG. */
export async function compress(picture: string): Promise<string> {
  const image = new Image();
  image.src = `data:image/jpeg;base64,${picture}`;
  await image.decode();
  const small = scaled(image, 0.2).toDataURL('image/jpeg').split(',')[1];
  return small.length > LONGEST ? compress(small) : small;
}
