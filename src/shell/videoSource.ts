import type Hls from 'hls.js/light'

/** The codes of a media element's error. */
export const MediaErrorCode = { network: 2, decoding: 3, unsupported: 4 }

const MISSING_STATUSES = [404, 410]

const isPlaylist = (address: string) => /\.m3u8($|[?#])/i.test(address)

/** A media element also calls a file unsupported when it could not be fetched. */
async function errorCodeOf(video: HTMLVideoElement, address: string) {
  const code = video.error?.code ?? MediaErrorCode.unsupported
  if (code !== MediaErrorCode.unsupported || !/^https?:/.test(new URL(address, location.href).protocol)) return code
  const reply = await fetch(address, { method: 'HEAD', mode: 'no-cors' }).catch(() => undefined)
  return reply && reply.status < 500 ? code : MediaErrorCode.network
}

/**
 * How much of a video is loaded: as a media element's `preload`, "beginning" for one that is likely to play next, and
 * "reserve" for one that leaves the line to another once it has some seconds in hand.
 */
export type Preload = 'none' | 'metadata' | 'beginning' | 'reserve' | 'auto'

/** How much there is from the current position on. */
export type Loaded = 'nothing' | 'beginning' | 'reserve'

/** In seconds. */
export const BEGINNING = 1
const RESERVE = 3.5
/** Makes room for a segment of 10 s at one and a half times the line's rate. */
const RESERVE_GROWTH = 5

interface SourceOptions {
  preload: Preload
  /** In seconds. */
  startAt: number
  onError: (code: number) => void
}

/** After 1, 2 and 4 seconds. */
const SEGMENT_RETRIES = 3

/**
 * Gives a video element its source: files play natively, HLS playlists through hls.js, which is loaded for the first
 * one. `ready` resolves once the element may be told to play; `load` changes how much may be loaded from now on; `release`
 * ends the download.
 */
export function attachVideoSource(video: HTMLVideoElement, address: string, options: SourceOptions) {
  const { startAt, onError } = options
  let { preload } = options
  let isReleased = false
  let engine: Hls | undefined
  let fullLength = 0
  let isLoading = false
  /** In seconds: hls.js goes on loading segments until it has as much. */
  const wantedLength = { none: 0, metadata: BEGINNING, beginning: BEGINNING, reserve: RESERVE, auto: Infinity }

  function load(wanted: Preload) {
    preload = wanted
    if (preload === 'beginning' || preload === 'reserve') video.preload = 'auto'
    // With "none" a download that has begun would go on.
    else video.preload = preload === 'none' && video.readyState ? 'metadata' : preload
    if (!engine) return
    engine.config.maxMaxBufferLength = Math.min(wantedLength[preload], fullLength)
    engine.config.autoStartLoad = preload !== 'none'
    if (preload === 'none') engine.stopLoad()
    else if (!isLoading && engine.levels.length) engine.startLoad(video.currentTime || -1)
    else if (!isLoading) engine.loadSource(address)
    isLoading = preload !== 'none'
  }

  async function reportError() {
    const code = await errorCodeOf(video, address)
    if (!isReleased) onError(code)
  }
  video.addEventListener('error', reportError)

  async function attach() {
    load(preload)
    // Phones without media sources play HLS by themselves.
    if (!isPlaylist(address) || !('MediaSource' in window)) {
      video.src = address
      if (startAt) video.currentTime = startAt
      return
    }
    const { default: Hls } = await import('hls.js/light')
    if (isReleased) return
    const hls = new Hls({ startPosition: startAt || -1 })
    hls.config.fragLoadPolicy.default.errorRetry!.maxNumRetry = SEGMENT_RETRIES
    engine = hls
    fullLength = hls.config.maxMaxBufferLength
    // With one long segment in hand, playback would run out before the next one has come after another video's.
    hls.on(Hls.Events.LEVEL_LOADED, (_event, { details }) => {
      wantedLength.reserve = Math.max(RESERVE, 1.5 * details.levelTargetDuration)
      load(preload)
    })
    hls.on(Hls.Events.ERROR, (_event, { fatal, type, details, response }) => {
      if (!fatal) return
      // What is in hand plays on; the line may be back before it is used up.
      if (details === Hls.ErrorDetails.FRAG_LOAD_ERROR && !response?.code && video.readyState > video.HAVE_CURRENT_DATA)
        return hls.startLoad(video.currentTime)
      // hls.js counts these as network errors, though trying again won't help.
      if (details === Hls.ErrorDetails.MANIFEST_PARSING_ERROR || MISSING_STATUSES.includes(response?.code ?? 0))
        onError(MediaErrorCode.unsupported)
      else onError(type === Hls.ErrorTypes.NETWORK_ERROR ? MediaErrorCode.network : MediaErrorCode.decoding)
    })
    hls.attachMedia(video)
    load(preload)
  }

  function release() {
    isReleased = true
    video.removeEventListener('error', reportError)
    engine?.destroy()
    video.removeAttribute('src')
    video.load()
  }

  return {
    ready: attach().catch(() => void (isReleased || onError(MediaErrorCode.network))),
    load,
    reserve: () => wantedLength.reserve,
    /** For when it was used up before another video had its beginning. How much of a file is loaded is up to the browser. */
    growReserve: () => void (engine && (wantedLength.reserve *= RESERVE_GROWTH)),
    release,
  }
}

/** A video in full screen would hide a dialog. */
export function leaveFullscreen() {
  if (document.fullscreenElement) void document.exitFullscreen()
}
