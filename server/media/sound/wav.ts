/**
 * Packs samples into a complete WAV file in memory, header first.
 */
const headerSize = 44

/** 16-bit mono. */
export function toWav(samples: Float32Array, sampleRate: number): Buffer {
  const wav = Buffer.alloc(headerSize + samples.length * 2)
  wav.write('RIFF', 0)
  wav.writeUInt32LE(wav.length - 8, 4)
  wav.write('WAVEfmt ', 8)
  wav.writeUInt32LE(16, 16)
  wav.writeUInt16LE(1, 20)
  wav.writeUInt16LE(1, 22)
  wav.writeUInt32LE(sampleRate, 24)
  // Bytes per second: two for each sample.
  wav.writeUInt32LE(sampleRate * 2, 28)
  wav.writeUInt16LE(2, 32)
  wav.writeUInt16LE(16, 34)
  wav.write('data', 36)
  wav.writeUInt32LE(samples.length * 2, 40)
  // Samples must lie within -1 to 1: 1 becomes 32767, while 1.1 would become 36044, which
  // `writeInt16LE` rejects with a RangeError.
  samples.forEach((sample, i) => wav.writeInt16LE(Math.round(sample * 32767), headerSize + i * 2))
  return wav
}
