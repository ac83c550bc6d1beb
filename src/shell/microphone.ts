export const stopTracks = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop())

/** Why no microphone or camera can be opened here, whatever the user allows; undefined if they can. */
export function captureUnavailableReason() {
  if (window.isSecureContext === false)
    return '当前网址不是安全连接，浏览器不允许使用麦克风和摄像头，请改用 https 网址打开'
  if (!navigator.mediaDevices) return '当前浏览器不支持麦克风和摄像头，请使用最新版本的浏览器'
}

/** Opens the microphone, the camera or both. Rejects with the reason where the browser offers neither. */
export async function openCapture(constraints: MediaStreamConstraints) {
  const reason = captureUnavailableReason()
  if (reason) throw new Error(reason)
  return navigator.mediaDevices.getUserMedia(constraints)
}

/** Requests the microphone and releases it at once. Rejects when it is denied or missing. */
export async function requestMicrophone() {
  stopTracks(await openCapture({ audio: true }))
}
