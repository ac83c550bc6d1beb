import { INVIGILATOR, openRecorder, serverList } from '../../tests/schoolRecorder'
import { FAKE_CAMERA, heapSize, withApp } from './support/app'
import { median, report } from './support/report'

const ROOM = 2
const EXAMINEES = 40
const WARM_UP = 5
/** So slow that an upload is still running when the next recording stops. */
const network = { latencyMs: 300, bitsPerSecond: 600_000 }

/**
 * Records the next examinee and yields the time from the stop to the idle recorder. It runs in the page, since the
 * compiled code of Playwright's own searches would count as the app's heap.
 */
async function recordNext() {
  const stage = document.querySelector<HTMLElement>('[data-recorder]')!
  const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))
  async function reach(state: string) {
    while (stage.dataset.recorder !== state) await pause(10)
  }
  async function press(name: string) {
    const isNamed = (each: HTMLElement) => (each.ariaLabel ?? each.innerText) === name
    const find = () => [...document.querySelectorAll('button')].find(isNamed)
    while (!find()) await pause(10)
    find()!.click()
  }

  await press('待录制')
  await reach('recording')
  await pause(1500)
  await press('结束录制')
  const stoppedAt = performance.now()
  await press('上传')
  await reach('idle')
  return performance.now() - stoppedAt
}

const hasCompleted = (count: number) => document.querySelector('tbody')!.innerText.split('已完成').length > count

await withApp(async ({ backend, openPhone }) => {
  await backend.set(INVIGILATOR, { schoolRoom: { id: ROOM, hasPrompt: false } })
  const { page, devtools } = await openPhone({ network })
  await page.setViewportSize({ width: 844, height: 390 })
  page.setDefaultTimeout(120_000)
  await openRecorder(page, backend, ROOM)

  const gaps: number[] = []
  const heaps: number[] = []
  for (let count = 1; count <= EXAMINEES; count++) {
    gaps.push(await page.evaluate(recordNext))
    if (count !== WARM_UP && count !== EXAMINEES) continue
    await page.waitForFunction(hasCompleted, count, { polling: 200 })
    heaps.push(await heapSize(devtools))
  }

  report('from a stop until the next examinee can start, median', median(gaps), 'ms', 1000)
  report('  slowest of 40', Math.max(...gaps), 'ms', 1000)
  report('heap growth from 5 to 40 recordings', (heaps[1]! / heaps[0]! - 1) * 100, '%', 10)
  const uploaded = (await serverList(page, ROOM)).filter(({ isRecorded }) => isRecorded[0]).length
  report('videos on the server', uploaded, '', { atLeast: EXAMINEES })
}, FAKE_CAMERA)
