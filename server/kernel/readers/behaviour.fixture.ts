import { existsSync, writeFileSync } from 'node:fs'
import { setTimeout as wait } from 'node:timers/promises'

const behaviours = {
  /** Somebody else ends the process, the first time that it reads this file. */
  async interrupt(path: string) {
    if (existsSync(path)) return
    writeFileSync(path, '')
    process.kill(process.pid, 'SIGKILL')
    await wait(10_000)
  },
  work: () => wait(300),
  /** Tells its process. */
  litter() {
    Buffer.alloc(4 * 10 ** 8, 1)
    return String(process.pid)
  },
  hang() {
    for (;;);
  },
  /** Outside the heap, where V8 sets no limit. */
  async fill() {
    const kept = []
    for (;;) {
      kept.push(Buffer.alloc(10 ** 7, 1))
      await wait(1)
    }
  },
}

export default async function behave({ path, name }: { path: string; name: keyof typeof behaviours }) {
  return (await behaviours[name](path)) ?? path
}
