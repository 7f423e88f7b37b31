const LONGEST = 204_800;

/** The small picture that a message carries along: a fifth of the size, as often as it takes. Both are JPEG as base64 text. */
export async function compress(picture: string): Promise<string> {
  const image = new Image();
  image.src = `data:image/jpeg;base64,${picture}`;
  await image.decode();
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, image.naturalWidth * 0.2);
  canvas.height = Math.max(1, image.naturalHeight * 0.2);
  canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height);
  const small = canvas.toDataURL('image/jpeg').split(',')[1];
  return small.length > LONGEST ? compress(small) : small;
}
