export const stopTracks = (stream: MediaStream) => stream.getTracks().forEach((track) => track.stop())

/** Asks for the microphone and lets go of it at once. Rejects when it is refused or missing. */
export async function requestMicrophone() {
  stopTracks(await navigator.mediaDevices.getUserMedia({ audio: true }))
}
