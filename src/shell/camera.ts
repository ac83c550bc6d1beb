import { openCapture, stopTracks } from './microphone'

const SLICE_TIME = 1000
/** How long a stopped recorder may take to hand over its last slice. */
const STOP_TIMEOUT = 10_000

/** What is asked of the camera, which gives the nearest it can. */
export interface CaptureProfile {
  width: number
  height: number
  frameRate: number
  videoBitsPerSecond: number
}

const defaultProfile: CaptureProfile = { width: 1280, height: 720, frameRate: 30, videoBitsPerSecond: 3_000_000 }

/** The filters made for speech would distort music. */
const audio = { echoCancellation: false, noiseSuppression: false, autoGainControl: false }

/** A key frame each second lets every slice end the video. */
const encoding = {
  audioBitsPerSecond: 128_000,
  videoKeyFrameIntervalDuration: SLICE_TIME,
}

const formats = [
  'video/mp4;codecs=avc1,mp4a.40.2',
  'video/mp4;codecs=avc1,opus',
  'video/mp4',
  'video/webm;codecs=vp9,opus',
  'video/webm',
]
/** Formats that this device claims to record but failed at. */
const brokenFormats = new Set<string>()

function bestFormat() {
  const supported = window.MediaRecorder ? formats.filter((format) => MediaRecorder.isTypeSupported(format)) : []
  const format = supported.find((each) => !brokenFormats.has(each)) ?? supported[0]
  if (!format) throw new Error('当前浏览器不支持录制视频，请使用最新版本的浏览器')
  return format
}

export interface Capture {
  stop: () => void
  /** Resolves after the last slice, also when the camera or the encoder gave up. */
  ended: Promise<void>
}

function capture(stream: MediaStream, videoBitsPerSecond: number, onSlice: (slice: Blob) => void): Capture {
  const mimeType = bestFormat()
  const recorder = new MediaRecorder(stream, { mimeType, videoBitsPerSecond, ...encoding })
  let end: () => void
  const ended = new Promise<void>((resolve) => (end = resolve))

  function stop() {
    if (recorder.state !== 'inactive') recorder.stop()
    setTimeout(end, STOP_TIMEOUT)
  }

  recorder.ondataavailable = ({ data }) => data.size && onSlice(data)
  recorder.onstop = () => end()
  recorder.onerror = () => {
    brokenFormats.add(mimeType)
    stop()
  }
  recorder.start(SLICE_TIME)
  return { stop, ended }
}

export interface Camera {
  stream: MediaStream
  /** Of the next capture's file. */
  extension: () => 'mp4' | 'webm'
  capture: (onSlice: (slice: Blob) => void) => Capture
  close: () => void
}

/** The back camera with the microphone. `onLost` is called when the system takes either away. */
export async function openCamera(onLost: () => void, profile = defaultProfile): Promise<Camera> {
  bestFormat()
  const { videoBitsPerSecond, ...picture } = profile
  const stream = await openCapture({ video: { facingMode: 'environment', ...picture }, audio })
  for (const track of stream.getTracks()) track.onended = onLost
  return {
    stream,
    extension: () => (bestFormat().includes('mp4') ? 'mp4' : 'webm'),
    capture: (onSlice) => capture(stream, videoBitsPerSecond, onSlice),
    close: () => stopTracks(stream),
  }
}
