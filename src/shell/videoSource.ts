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
 * Gives a video element its source: files play natively, HLS playlists through hls.js, which is loaded for the first
 * one. `ready` resolves once the element may be told to play; `release` ends the download.
 */
export function attachVideoSource(video: HTMLVideoElement, address: string, onError: (code: number) => void) {
  let isReleased = false
  let engine: { destroy: () => void } | undefined

  async function reportError() {
    const code = await errorCodeOf(video, address)
    if (!isReleased) onError(code)
  }
  video.addEventListener('error', reportError)

  async function attach() {
    // Phones without media sources play HLS by themselves.
    if (!isPlaylist(address) || !('MediaSource' in window)) return void (video.src = address)
    const { default: Hls } = await import('hls.js/light')
    if (isReleased) return
    const hls = new Hls()
    engine = hls
    hls.on(Hls.Events.ERROR, (_event, { fatal, type, details, response }) => {
      if (!fatal) return
      // hls.js counts these as network errors, though trying again won't help.
      if (details === Hls.ErrorDetails.MANIFEST_PARSING_ERROR || MISSING_STATUSES.includes(response?.code ?? 0))
        onError(MediaErrorCode.unsupported)
      else onError(type === Hls.ErrorTypes.NETWORK_ERROR ? MediaErrorCode.network : MediaErrorCode.decoding)
    })
    hls.loadSource(address)
    hls.attachMedia(video)
  }

  function release() {
    isReleased = true
    video.removeEventListener('error', reportError)
    engine?.destroy()
    video.removeAttribute('src')
    video.load()
  }

  return { ready: attach().catch(() => void (isReleased || onError(MediaErrorCode.network))), release }
}

/** A video in full screen would hide a dialog. */
export function leaveFullscreen() {
  if (document.fullscreenElement) void document.exitFullscreen()
}
