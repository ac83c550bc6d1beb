import { setTimeout as wait } from 'node:timers/promises'

const behaviours = {
  work: () => wait(300),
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
  await behaviours[name]()
  return path
}
