import { EncodedPacket, EncodedVideoPacketSource, Mp4OutputFormat, Output, type Target } from 'mediabunny'

const FRAME_RATE = 30
const decoderConfig = { codec: 'vp09.00.31.08', codedWidth: 1280, codedHeight: 720 }
/** The first byte of a VP9 frame says whether it is a key frame. */
const FRAME_HEADERS = { key: 0x82, delta: 0x86 }

/** A fragmented MP4, as a browser records it. Its frames are filler: it can be remuxed, not played. */
export async function writeSampleVideo(target: Target, seconds: number, bytesPerSecond = 3000) {
  const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'fragmented' }), target })
  const source = new EncodedVideoPacketSource('vp9')
  output.addVideoTrack(source)
  await output.start()
  for (let frame = 0; frame < seconds * FRAME_RATE; frame++) {
    const type = frame % FRAME_RATE ? 'delta' : 'key'
    const content = new Uint8Array(Math.ceil(bytesPerSecond / FRAME_RATE)).fill(FRAME_HEADERS[type], 0, 1)
    await source.add(new EncodedPacket(content, type, frame / FRAME_RATE, 1 / FRAME_RATE), { decoderConfig })
  }
  await output.finalize()
}
