/*
 * Lists school tests and offers opening, renaming, deleting and score export on them. Rename,
 * delete and export go through one useAction, so they share isBusy. A rename patches the listed
 * row in place, whereas a deletion reloads the list.
 */
import { reactive } from 'vue'
import { contentsText, formatMinute, storeOpenedTest } from '@/common/school/schoolTests'
import {
  deleteSchoolTest,
  exportTestScores,
  getSchoolTest,
  getSchoolTestList,
  renameSchoolTest,
} from '@/interface/school/tests'
import { useAction } from '@/mixins/action'
import { useFilteredList } from '@/mixins/school/useFilteredList'
import { showModal, showToast } from '@/shell/feedback'
import { openPage } from '@/shell/pageStack'
import { loadThenOpen } from '@/utils/loadThenOpen'
import { saveExcelApp } from '@/utils/tool'
import type { SchoolTest } from '@contract/school/tests'

const MAX_TITLE_LENGTH = 50

/**
 * Formats the creation time while loading, so the rows hold display text; a missing reply stays
 * undefined.
 */
const loadTests = async (filter: number, page: number, size: number) =>
  (await getSchoolTestList(filter, page, size))?.map((test) => ({ ...test, creatTime: formatMinute(test.creatTime) }))

export function useTestList() {
  const list = useFilteredList(loadTests, (test) => test.ID)
  const { isBusy, run } = useAction()
  const titleEdit = reactive({ isOpen: false, testID: 0, text: '' })

  function openTest(test: SchoolTest) {
    storeOpenedTest(test)
    return openPage('pages/examination/examinationGoList')
  }

  const editTitle = ({ ID, testName }: SchoolTest) =>
    Object.assign(titleEdit, { isOpen: true, testID: ID, text: testName })

  async function setExaminationTitle() {
    const [testID, testName] = [titleEdit.testID, titleEdit.text.trim()]
    if (!testName) return showToast('请输入标题名称')
    // Counted after trimming: 50 characters pass, 51 don't.
    if (testName.length > MAX_TITLE_LENGTH) return showToast('标题超出限制')
    // A falsy result leaves the dialog open with the typed text.
    if (!(await run({ send: () => renameSchoolTest(testID, testName), success: '修改成功' }))) return
    list.update(testID, { testName })
    titleEdit.isOpen = false
  }

  // Asks with the details fetched for this test, and falls back to the listed row when the reply
  // is empty.
  const deleteTest = (listed: SchoolTest) =>
    loadThenOpen(async () => (await getSchoolTest(listed.ID)) ?? listed, confirmDeletion)

  async function confirmDeletion({ ID, testName, professionOneName, startTime, endTime, contents }: SchoolTest) {
    // An empty start time makes this falsy, and the filter below then drops the line instead of
    // leaving a blank one.
    const time = startTime && `${startTime} - ${endTime}`
    const lines = [testName, time, contentsText(contents), '考场资料也会一并删除 请谨慎操作']
    const question = {
      title: `是否删除 ${professionOneName}考试`,
      content: lines.filter(Boolean).join('\n'),
    }
    // The request is sent only after a yes, and the list reloads only when the deletion succeeded.
    if ((await showModal(question)) && (await run({ send: () => deleteSchoolTest(ID), loading: '' })))
      await list.refresh()
  }

  const exportScores = ({ ID }: SchoolTest) =>
    run({ send: () => exportTestScores(ID), loading: '', done: ({ url }) => saveExcelApp(url) })

  return { list, isBusy, titleEdit, openTest, editTitle, setExaminationTitle, deleteTest, exportScores }
}
