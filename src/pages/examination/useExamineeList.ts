/*
 * Edits a list of examinees that arrives as JSON in the page's query, together with the names to
 * mark as duplicates. One shared dialog state serves both name and sex, and confirm writes its
 * text back to the row at the remembered index. Changes stay in rows until saveData puts them in
 * storage.
 */
import { reactive, ref } from 'vue'
import { isNameTaken, markDuplicateNames } from '@/common/school/examineeNames'
import type { ExamineeRow } from '@/common/school/newRoom'
import { changesOf, useUnsavedInput } from '@/mixins/unsavedInput'
import { showModal, showToast } from '@/shell/feedback'
import { setStorage } from '@/shell/storage'

/**
 * Missing, malformed or non-array JSON gives an empty list, and falsy entries are dropped, so
 * '[null,{}]' yields one item.
 */
function listIn<Item>(json = '[]'): Item[] {
  try {
    const parsed = JSON.parse(json)
    return Array.isArray(parsed) ? parsed.filter(Boolean) : []
  } catch {
    return []
  }
}

/** The rows live in the page until they are saved. */
export function useExamineeList(query: { data?: string; repeat?: string }) {
  const rows = ref(markDuplicateNames(listIn<ExamineeRow>(query.data), listIn<string>(query.repeat)))
  let isChanged = changesOf(() => rows.value)
  // Wrapped in a function because saveData replaces isChanged; passing it directly would keep
  // asking the first one.
  useUnsavedInput(() => isChanged())
  const edit = reactive({ isOpen: false, isName: true, index: 0, text: '' })

  const changeName = (index: number) =>
    Object.assign(edit, { isOpen: true, isName: true, index, text: rows.value[index]!.testStudentName })
  const changeSex = (index: number) =>
    Object.assign(edit, { isOpen: true, isName: false, index, text: String(rows.value[index]!.testStudentSex ?? '') })

  function confirm() {
    const { isName, index, text } = edit
    if (!text.trim()) return showToast('不能为空!')
    if (isName && isNameTaken(rows.value, text)) return showToast('考生名称重复')
    Object.assign(
      rows.value[index]!,
      isName ? { testStudentName: text, duplicateName: false } : { testStudentSex: text },
    )
    edit.isOpen = false
  }

  function addItem({ testStudentName, testStudentSex }: ExamineeRow) {
    rows.value.push({ testStudentName, testStudentSex, duplicateName: false })
    return true
  }

  async function deleteItem(index: number) {
    if (await showModal({ title: '提示', content: `确认删除名单\n${rows.value[index]!.testStudentName}` }))
      rows.value.splice(index, 1)
  }

  function saveData() {
    setStorage('studentsList', rows.value)
    // Starts a new comparison from the rows just stored.
    isChanged = changesOf(() => rows.value)
    showToast('已保存', { icon: 'success' })
  }

  return { rows, edit, changeName, changeSex, confirm, addItem, deleteItem, saveData }
}
