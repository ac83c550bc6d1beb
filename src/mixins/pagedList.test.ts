import { expect, test } from 'vitest'
import { usePagedList } from './pagedList'

async function loadedList() {
  const list = usePagedList({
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
  remove(1)
  expect(items.value.map(({ id }) => id)).toEqual([2])
  expect(total.value).toBe(3)
})
