export interface Test {
  id: number;
  name: string;
  run(): unknown;
}

/** Registers what ends something that a test has started, once the page is left. */
export type AtLeave = (end: () => void) => void;

export const dataUrlOf = (file: Blob) => new Promise<string>((resolve, reject) => {
  const reader = new FileReader();
  reader.onload = () => resolve(String(reader.result));
  reader.onerror = () => reject(reader.error);
  reader.readAsDataURL(file);
});

export async function fileAt(address: string): Promise<Blob> {
  const answer = await fetch(address);
  if (!answer.ok) {
    throw new Error(`${address}: ${answer.status}`);
  }
  return answer.blob();
}
