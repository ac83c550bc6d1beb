export const stopTracks = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop())

/** Requests the microphone and releases it at once. Rejects when it is denied or missing. */
export async function requestMicrophone() {
  stopTracks(await navigator.mediaDevices.getUserMedia({ audio: true }))
}
