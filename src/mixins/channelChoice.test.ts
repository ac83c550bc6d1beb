/*
 * Exercises `useChannelChoice` in single and multiple mode, reading results as
 * "category>subcategory" names and messages from the shared toast. Category ids are strings and
 * subcategory ids numbers, which the test on key types relies on.
 */
import { expect, it } from 'vitest'
import { shallowReactive } from 'vue'
import { feedback } from '@/shell/feedback'
import { useChannelChoice } from './channelChoice'

const [music, english] = [
  { id: '1', name: '音乐' },
  { id: '2', name: '英语' },
]
const [ear, theory] = [
  { id: 2, name: '练耳' },
  { id: 3, name: '乐理' },
]

/**
 * Both categories offer the same two subcategories, so one subcategory can be chosen once under
 * each.
 */
function open(options: object = {}) {
  const given = shallowReactive({
    categories: [music, english],
    subcategories: [ear, theory] as object[],
    value: {},
    multiple: false,
    maxSelect: 2,
    categoryKey: 'id',
    subcategoryKey: 'id',
    ...options,
  })
  const choice = useChannelChoice<object, object>(given)
  return {
    ...choice,
    given,
    names: () =>
      choice.completeChoice()?.selections.map((one) =>
        Object.values(one)
          .map((item) => (item as typeof music).name)
          .join('>'),
      ),
  }
}

it('requires a new subcategory after the category changes', () => {
  const { selectCategory, choose, names } = open({ value: { id: '1' } })
  // The value has already opened 音乐, so selecting it again changes nothing; only 英语 counts as a
  // change.
  expect([selectCategory(music), selectCategory(english)]).toEqual([false, true])
  expect(names()).toBeUndefined()
  expect(feedback.toast?.text).toBe('请选择完整的选项')
  choose(theory)
  expect(names()).toEqual(['英语>乐理'])
})

it('does not match a key of another type', () => {
  // The number 1 is not the string '1', so no category is found.
  expect(open({ categoryKey: 'id', subcategoryKey: 'key', value: { id: 1, key: 3 } }).category.value).toBeUndefined()
})

it('tells subcategories with the same key apart by their category, up to the limit', () => {
  const { selectCategory, choose, isChosen, names } = open({ multiple: true })
  expect(names()).toBeUndefined()
  expect(feedback.toast?.text).toBe('请至少选择一项')
  selectCategory(music)
  choose(ear)
  selectCategory(english)
  expect(isChosen(ear)).toBe(false)
  choose(ear)
  choose(theory)
  expect(feedback.toast?.text).toBe('最多选择2项')
  // 乐理 was refused as a third choice. Choosing 练耳 again while 英语 is open then removes that pair
  // and leaves the one under 音乐.
  expect(names()).toEqual(['音乐>练耳', '英语>练耳'])
  choose(ear)
  expect(names()).toEqual(['音乐>练耳'])
})
