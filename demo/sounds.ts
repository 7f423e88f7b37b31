const rate = 8000;
const noteLength = rate * 0.3;

/** A WAV file that plays notes (in hertz) one after another. Each fades out. */
export function melody(notes: number[]): Uint8Array<ArrayBuffer> {
  const size = notes.length * noteLength;
  const file = Buffer.alloc(44 + size);
  file.write('RIFF');
  file.writeUInt32LE(36 + size, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(rate, 28);
  file.writeUInt16LE(1, 32);
  file.writeUInt16LE(8, 34);
  file.write('data', 36);
  file.writeUInt32LE(size, 40);
  for (let place = 0; place < size; place++) {
    const inNote = place % noteLength;
    const wave = Math.sin((2 * Math.PI * notes[Math.floor(place / noteLength)] * inNote) / rate);
    file[44 + place] = 128 + 100 * wave * (1 - inNote / noteLength);
  }
  return new Uint8Array(file);
}
