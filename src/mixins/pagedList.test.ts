/*
 * Runs `usePagedList` against fake endpoints and checks how items, total and state react to edits,
 * failures, a returning line and refreshes. Lists are opened through `openList`, which runs the
 * composable inside an effect scope, as a component's setup would. `isShown` stands in for the
 * page's own ref, so a test can cover the page and show it again. In the failure tests `load`
 * reads local variables, so its answers change between two calls.
 */
import { expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { emitAppEvent } from '@/shell/appEvents'
import { usePagedList } from './pagedList'

const isShown = ref(true)
// Vitest moves this call above the declarations, so `isShown` may be read only inside `usePage`,
// which runs later.
vi.mock('@/shell/page', () => ({ usePage: () => ({ isShown }) }))

const page = effectScope()
const openList: typeof usePagedList = (options) => page.run(() => usePagedList(options))!

async function loadedList() {
  const list = openList({
    load: async (page) => ({
      items: [2 * page - 1, 2 * page].map((id) => ({ id, likes: 0 })),
      isLast: page === 2,
      total: 4,
    }),
    keyOf: ({ id }) => id,
  })
  await list.reload()
  return list
}

test('update changes one item, by fields or by a function, and survives loading the next page', async () => {
  const { items, update, loadMore } = await loadedList()
  const before = items.value
  update(2, { likes: 5 })
  update(2, ({ likes }) => ({ likes: likes + 1 }))
  update(9, { likes: 1 })
  expect(items.value).not.toBe(before)
  expect(items.value[0]).toBe(before[0])
  await loadMore()
  expect(items.value.map(({ likes }) => likes)).toEqual([0, 6, 0, 0])
})

test('remove drops one item and lowers the total; an unknown key changes nothing', async () => {
  const { items, total, remove } = await loadedList()
  remove(1)
  // The second call finds no item 1, so the total goes from 4 to 3 and not to 2.
  remove(1)
  expect(items.value.map(({ id }) => id)).toEqual([2])
  expect(total.value).toBe(3)
})

test('a page that failed comes by itself once the line is back, on a covered page at the return', async () => {
  let isDown = false
  const load = vi.fn(async (page: number, size: number) => {
    if (isDown) throw new Error()
    return Array.from({ length: size }, (_, place) => page * size + place)
  })
  const { items, state, loadMore, reload } = openList({ load, keyOf: (id) => id })

  async function failAndComeBack() {
    isDown = true
    await loadMore()
    expect(state.value).toBe('failed')
    isDown = false
    load.mockClear()
    // Both signals are given, yet one load is expected, because `loadMore` ignores calls while a
    // load is running.
    emitAppEvent('reconnected')
    window.dispatchEvent(new Event('online'))
    await nextTick()
  }
  await reload()
  await failAndComeBack()
  expect([load.mock.calls.length, items.value.length]).toEqual([1, 20])

  isShown.value = false
  await failAndComeBack()
  expect(load).not.toHaveBeenCalled()
  isShown.value = true
  await vi.waitFor(() => expect(items.value).toHaveLength(30))
})

test('a refresh keeps the length of the list, also when it fails at first or is asked for twice', async () => {
  let server = Array.from({ length: 35 }, (_, id) => id)
  let isDown = false
  const { items, state, isFinished, loadMore, reload, refresh } = openList({
    load: async (page, size) => {
      if (isDown) throw new Error()
      return server.slice((page - 1) * size, page * size)
    },
    keyOf: (id) => id,
  })
  await reload()
  await loadMore()
  await loadMore()

  server = server.filter((id) => id !== 25)
  isDown = true
  await refresh()
  expect([state.value, items.value.length]).toEqual(['failed', 30])
  isDown = false
  // The failed refresh left pages 1 to 3 as the next ones, so a single `loadMore` fetches all
  // three and replaces the list.
  await loadMore()
  expect(items.value).toEqual(server.slice(0, 30))

  server = server.slice(0, 25)
  // The second refresh starts when the first has already set the next page back to 1, so it must
  // take over the last page, 3. The pages then hold 10, 10 and 5 ids, and the short one ends the
  // list.
  await Promise.all([refresh(), refresh()])
  expect(items.value).toEqual(server)
  expect(isFinished.value).toBe(true)
})
