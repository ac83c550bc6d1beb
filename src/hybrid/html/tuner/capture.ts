/*
 * Feeds microphone audio through a script processor into the pitch detection, block by block,
 * until the returned `stop` is called.
 */
import { openCapture, stopTracks } from '@/shell/microphone'
import { pitchDetect } from './pitch'

const BUFFER_SIZE = 4096

export interface Capture {
  audioContext: AudioContext
  stop: () => void
}

/** Captures the microphone and reports the frequency of each block, which may be NaN. */
export async function startCapture(onFrequency: (frequency: number) => void): Promise<Capture> {
  const audioContext = new AudioContext()
  const processor = audioContext.createScriptProcessor(BUFFER_SIZE, 1, 1)
  let stream: MediaStream | undefined

  function stop() {
    // Detached first, so no further block is reported while the rest shuts down.
    processor.onaudioprocess = null
    if (stream) stopTracks(stream)
    void audioContext.close()
  }

  try {
    stream = await openCapture({ audio: true })
    processor.onaudioprocess = ({ inputBuffer }) =>
      onFrequency(pitchDetect(inputBuffer.getChannelData(0), inputBuffer.sampleRate))
    // Browsers may not run a script processor that leads nowhere, hence the destination; the
    // output is never filled, so nothing is heard.
    audioContext.createMediaStreamSource(stream).connect(processor).connect(audioContext.destination)
    await audioContext.resume()
  } catch (error) {
    console.error('Error starting tuner:', error)
    // Also releases a microphone already opened when a later step fails.
    stop()
    throw error
  }
  return { audioContext, stop }
}
