import type { StreamTargetChunk } from 'mediabunny'
import { localFile, localPath } from './localFiles'
import { drawAsJpeg } from './pictures'

const READ_TIMEOUT = 15_000

export type VideoQuality = 'low' | 'medium' | 'high'

/** The shorter side in pixels, and bits a second at that size. */
const qualities: Record<VideoQuality, { side: number; bitrate: number }> = {
  low: { side: 360, bitrate: 700_000 },
  medium: { side: 540, bitrate: 1_400_000 },
  high: { side: 720, bitrate: 2_500_000 },
}

const nextEvent = (video: HTMLVideoElement, name: string) =>
  new Promise((resolve, reject) => {
    const fail = () => reject(new Error('无法读取视频'))
    video.addEventListener(name, resolve, { once: true })
    video.onerror = fail
    setTimeout(fail, READ_TIMEOUT)
  })

function seek(video: HTMLVideoElement, time: number) {
  video.currentTime = time
  return nextEvent(video, 'seeked')
}

async function withVideo<Result>(path: string, read: (video: HTMLVideoElement) => Promise<Result>) {
  const video = Object.assign(document.createElement('video'), {
    muted: true,
    playsInline: true,
    preload: 'auto',
    src: path,
  })
  try {
    await nextEvent(video, 'loadedmetadata')
    // A browser's recording tells its length only once its end has been looked for.
    if (!Number.isFinite(video.duration)) await seek(video, Number.MAX_SAFE_INTEGER)
    return await read(video)
  } finally {
    video.removeAttribute('src')
    video.load()
  }
}

/** `duration` is in seconds, `size` in bytes. Rejects for what this browser can't play. */
export const getVideoInfo = (path: string) =>
  withVideo(path, async ({ videoWidth: width, videoHeight: height, duration }) => ({
    width,
    height,
    duration,
    size: (await localFile(path)).size,
  }))

/** The frames at these seconds, as local pictures that are at most `maxWidth` wide. */
export const getVideoFrames = (path: string, times: number[], maxWidth = 720) =>
  withVideo(path, async (video) => {
    const scale = Math.min(1, maxWidth / video.videoWidth)
    const size = { width: video.videoWidth * scale, height: video.videoHeight * scale }
    const frames: string[] = []
    for (const time of times) {
      await seek(video, Math.min(time, video.duration))
      frames.push(localPath(await drawAsJpeg(video, size)))
    }
    return frames
  })

const hardwareEncoder = { codec: 'avc', hardwareAcceleration: 'prefer-hardware' } as const

interface Conversion {
  quality?: VideoQuality
  /** H.264 from the phone's own encoder, or a rejection. */
  byHardware?: boolean
  /** In seconds. */
  trim?: { start: number; end: number }
}

/** Collects the output as a blob, which the browser may keep on disk: a long video never fills the heap. */
function blobWriter() {
  let blob = new Blob()
  const stream = new WritableStream<StreamTargetChunk>({
    write({ position, data }) {
      blob = new Blob([blob.slice(0, position), data, blob.slice(position + data.length)], { type: 'video/mp4' })
    },
  })
  return { stream, result: () => blob }
}

/** A trimmed or smaller MP4. Rejects where this browser can't encode, rather than drop the picture or the sound. */
export async function convertVideo(path: string, { quality, byHardware, trim }: Conversion) {
  const { ALL_FORMATS, BlobSource, Conversion, Input, Mp4OutputFormat, Output, StreamTarget } =
    await import('mediabunny')
  const input = new Input({ source: new BlobSource(await localFile(path)), formats: ALL_FORMATS })
  const writer = blobWriter()
  const output = new Output({
    format: new Mp4OutputFormat({ fastStart: false }),
    target: new StreamTarget(writer.stream, { chunked: true }),
  })
  try {
    const conversion = await Conversion.init({
      input,
      output,
      trim,
      tracks: 'primary',
      showWarnings: false,
      async video(track) {
        if (!quality) return { forceTranscode: true }
        const { side, bitrate } = qualities[quality]
        const [width, height] = [await track.getDisplayWidth(), await track.getDisplayHeight()]
        const scale = Math.min(1, side / Math.min(width, height))
        const even = (length: number) => 2 * Math.round((length * scale) / 2)
        return { width: even(width), height: even(height), fit: 'fill', bitrate, ...(byHardware && hardwareEncoder) }
      },
    })
    if (!conversion.isValid || conversion.discardedTracks.length) throw new Error('当前设备无法处理这个视频')
    await conversion.execute()
    return writer.result()
  } finally {
    input.dispose()
  }
}
