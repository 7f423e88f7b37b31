interface Picture {
  src: string;
  pos: [x: number, y: number];
  width: number;
  height: number;
}

interface Text {
  txt: string;
  color: string;
  font: string;
  pos: [x: number, y: number];
}

/** Draws texts, and pictures above them, on a background. Returns a PNG data address. */
export async function drawPoster(
  { width, height }: { width: number; height: number }, background: Picture, pictures: Picture[], texts: Text[],
): Promise<string> {
  const [drawing, pen] = newDrawing(width, height);
  const [ground, ...images] = await Promise.all([background, ...pictures].map(({ src }) => load(src)));
  pen.drawImage(ground, ...background.pos, background.width, background.height);
  for (const { txt, color, font, pos } of texts) {
    pen.fillStyle = color;
    pen.font = font;
    pen.fillText(txt, ...pos);
  }
  pictures.forEach((picture, place) => pen.drawImage(images[place], ...picture.pos, picture.width, picture.height));
  return drawing.toDataURL('image/png');
}

/** A picture that can hardly be compressed, so that its file is large: 3.9 MB at 1125 × 2001. */
export function noisyPicture(width: number, height: number): string {
  const [drawing, pen] = newDrawing(width, height);
  const dots = pen.createImageData(width, height);
  dots.data.forEach((_, place) => (dots.data[place] = place % 4 === 3 ? 255 : place < dots.data.length * 0.5 ? Math.random() * 256 : 240));
  pen.putImageData(dots, 0, 0);
  return drawing.toDataURL('image/png');
}

/** A random name. Unlike `crypto.randomUUID` it also works on pages without https. */
export function _uuid(): string {
  let seed = Date.now() + performance.now();
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, place => {
    const digit = Math.floor((seed + Math.random() * 16) % 16);
    seed = Math.floor(seed / 16);
    return (place === 'x' ? digit : (digit & 3) | 8).toString(16);
  });
}

function newDrawing(width: number, height: number): [HTMLCanvasElement, CanvasRenderingContext2D] {
  const drawing = document.createElement('canvas');
  Object.assign(drawing, { width, height });
  return [drawing, drawing.getContext('2d')!];
}

async function load(src: string): Promise<HTMLImageElement> {
  const picture = new Image();
  picture.crossOrigin = 'anonymous';
  picture.src = src;
  await picture.decode().catch(() => Promise.reject(new Error('海报生成错误')));
  return picture;
}
