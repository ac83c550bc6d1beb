type Scheduler = (slice: (hasTime: () => unknown) => void) => void

/** Runs tasks in the time slices that `scheduler` grants; a number n stands for 1 to n. False if there are none. */
export function performChunk<Task = number>(
  tasks: Task[] | number,
  worker: (task: Task, index: number) => void,
  scheduler: Scheduler,
) {
  const list = typeof tasks === 'number' ? Array.from({ length: tasks }, (_, index) => (index + 1) as Task) : tasks
  let next = 0

  function runSlice(hasTime: () => unknown) {
    for (; next < list.length && Number(hasTime()) > 0; next += 1) worker(list[next]!, next)
    if (next < list.length) scheduler(runSlice)
  }

  if (list.length) scheduler(runSlice)
  return list.length > 0
}
