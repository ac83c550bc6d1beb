import { onScopeDispose, ref } from 'vue'
import { releasePath } from '@/shell/localFiles'
import { getVideoFrames } from '@/shell/videoFiles'

/** `count` moments from 0 to `last`, evenly spread. */
export const spreadTimes = (count: number, last: number) =>
  Array.from({ length: count }, (_, index) => (index / (count - 1)) * last)

/** Frames of a video that arrive in batches; one that fails leaves its slot empty. They are freed on unmount. */
export function useVideoFrames(count: number, batchSize: number, maxWidth?: number) {
  const emptySlots = (length: number) => Array.from({ length }, () => '')
  const frames = ref(emptySlots(count))
  const answered = ref(0)
  const kept = new Set<string>()
  let run = 0

  function reset() {
    run += 1
    frames.value.filter((path) => path && !kept.has(path)).forEach(releasePath)
    frames.value = emptySlots(count)
    answered.value = 0
  }
  onScopeDispose(reset)

  async function load(videoPath: string, times: number[]) {
    reset()
    const ownRun = run
    for (let first = 0; first < count; first += batchSize) {
      const batch = times.slice(first, first + batchSize)
      const paths = await getVideoFrames(videoPath, batch, maxWidth).catch(() => emptySlots(batch.length))
      if (ownRun !== run) return paths.forEach(releasePath)
      frames.value.splice(first, paths.length, ...paths)
      answered.value += paths.length
    }
  }

  /** Lets a frame outlive the component. */
  const keep = (path: string) => void kept.add(path)

  return { frames, answered, load, reset, keep }
}
