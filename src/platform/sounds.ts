import { BlobSource, BufferTarget, EncodedAudioPacketSource, EncodedPacketSink, Input, MP4, Mp4OutputFormat, Output } from 'mediabunny';

/** Joins recordings to one, without encoding them anew. One that its recorder hasn't finished is left out. */
export async function joinSounds(recordings: Blob[]): Promise<Blob> {
  const output = new Output({ format: new Mp4OutputFormat(), target: new BufferTarget() });
  const joined = new EncodedAudioPacketSource('aac');
  output.addAudioTrack(joined);
  await output.start();
  let timestamp = 0;
  for (const recording of recordings) {
    const track = await new Input({ formats: [MP4], source: new BlobSource(recording) }).getPrimaryAudioTrack().catch(() => null);
    const decoderConfig = (await track?.getDecoderConfig()) ?? undefined;
    for await (const packet of track ? new EncodedPacketSink(track).packets() : []) {
      await joined.add(packet.clone({ timestamp }), { decoderConfig });
      timestamp += packet.duration;
    }
  }
  await output.finalize();
  return new Blob([output.target.buffer!], { type: 'audio/mp4' });
}
