/*
 * Drives a three-step wizard that creates a school test, imports its examinees from a spreadsheet
 * and sets up an exam room. The page calls next for each step; it marks empty fields and runs the
 * action of the current step, which advances or leaves only when its checks pass. The first step
 * stores the new test's ID, which the import, the room and the deletion all rely on.
 */
import { computed, reactive, ref } from 'vue'
import { incompleteRowsText } from '@/common/school/importedExaminees'
import { createWizardRoom, createWizardTest, deleteSchoolTest, uploadExamineeFile } from '@/interface/school/tests'
import { useAction } from '@/mixins/action'
import { useProfessionOptions, useTeacherOptions, useTestTypeOptions } from '@/mixins/school/useSchoolOptions'
import { showModal, showToast } from '@/shell/feedback'
import { pickFiles } from '@/shell/media'
import { replacePage } from '@/shell/pageStack'
import { currentSchool } from '@/utils/session'
import type { IncompleteRow } from '@contract/school/examineeSheets'
import type { UploadedExaminee } from '@contract/school/tests'
import { isComplete, REQUIRED, type Choices } from './choices'

const MIN_EXAMINEES = 2

export function useTestWizard() {
  const step = ref(1)
  /** Whether the user has tried to leave this step, after which its empty fields are marked. */
  const isChecked = ref(false)
  // The empty text stands for a field not yet chosen, and the subject list starts with one empty
  // row.
  const test = reactive({
    profession: '' as number | '',
    name: '',
    type: '' as number | '',
    subjects: [''] as Choices<number>,
  })
  const examinees = ref<UploadedExaminee[]>([])
  const room = reactive({
    name: '',
    subject: '' as number | '',
    invigilators: [''] as Choices<string>,
    judges: [''] as Choices<string>,
    startTime: '',
    endTime: '',
  })
  // Stays 0 until the test has been created, which tells deleteAndExit whether there is anything
  // to delete.
  let testID = 0

  const { isBusy, run } = useAction()
  const lists = { professions: useProfessionOptions(), types: useTestTypeOptions(), teachers: useTeacherOptions() }
  // Follows the chosen profession; the list is empty while none is chosen or the options have not
  // arrived.
  const subjects = computed(
    () => lists.professions.options.value.find(({ value }) => value === test.profession)?.subjects ?? [],
  )
  const loadOptions = () => Object.values(lists).forEach((list) => list.ensure())
  loadOptions()

  // Blank text counts as empty too, and nothing is marked before the user has tried to move on.
  const errorOf = (value: unknown) => (isChecked.value && !String(value).trim() ? REQUIRED : undefined)
  const toTestList = { after: 0, by: () => replacePage('pages/examination/examinationGo') }

  function advance() {
    step.value += 1
    // Without this reset, the next step would open with its empty fields already marked.
    isChecked.value = false
  }

  async function createTest() {
    // Returns without a message because next has already switched on the marks at the empty
    // fields.
    if (!test.profession || !test.name.trim() || !test.type || !isComplete(test.subjects)) return
    const fields = {
      schoolID: Number(currentSchool()?.schoolID),
      professionOneID: test.profession,
      subjectIDs: test.subjects.join(','),
      testRoom: '那里',
      testType: test.type,
      creatType: 1,
      testName: test.name,
      isAnonymity: 0,
    }
    // The ID is set in done, so it is still 0 after a failed request and the wizard stays on this
    // step.
    await run({ send: (attempt) => createWizardTest(fields, attempt), done: (created) => (testID = created?.testID) })
    if (testID) advance()
  }

  async function importExaminees() {
    const [file] = await pickFiles({ accept: '.xls,.xlsx' })
    if (!file) return
    // Kept outside the action so that the skipped rows can still be reported once it has ended.
    let incomplete: IncompleteRow[] = []
    await run({
      async send() {
        const reply = await uploadExamineeFile(testID, file.path)
        incomplete = reply?.incomplete ?? []
        return reply
      },
      loading: '加载中',
      // A reply that is not a list leaves the examinees imported earlier in place.
      done: (rows) => Array.isArray(rows) && (examinees.value = rows),
    })
    const content = incompleteRowsText(incomplete)
    if (content) await showModal({ title: `有${incomplete.length}行没有导入`, content, showCancel: false })
  }

  // The step needs at least two examinees; with fewer, a toast appears and the step stays.
  const confirmExaminees = () =>
    examinees.value.length < MIN_EXAMINEES ? showToast('请导入文件是否上传成功') : advance()

  async function createRoom() {
    if (!room.startTime || !room.endTime) return showToast('时间为必填项!')
    if (!room.name.trim() || !room.subject || !isComplete(room.invigilators) || room.judges.includes('')) return
    const fields = {
      testID,
      testRoom: room.name,
      subjectID: room.subject,
      subjectName: subjects.value.find(({ value }) => value === room.subject)?.label,
      invigilateIDs: room.invigilators.join(','),
      gradeIDs: room.judges.join(','),
      testStartTime: room.startTime,
      testEndTime: room.endTime,
      studentInfo: examinees.value.map((examinee) => ({ ...examinee, isVist: 0 })),
    }
    await run({ send: (attempt) => createWizardRoom(fields, attempt), leave: toTestList })
  }

  // Marks the fields before running the step, since the steps rely on those marks to explain a
  // silent return. Steps count from 1, the array from 0.
  function next() {
    isChecked.value = true
    loadOptions()
    return [createTest, confirmExaminees, createRoom][step.value - 1]!()
  }

  async function deleteAndExit() {
    if (!(await showModal({ title: '提示', content: '是否要删除' }))) return
    // Before the first step is complete there is no test to delete, so this just returns to the
    // test list.
    await (testID ? run({ send: () => deleteSchoolTest(testID), leave: toTestList }) : toTestList.by())
  }

  // Wrapping the refs in reactive lets the page read and write them without .value.
  return reactive({
    step,
    isChecked,
    isBusy,
    test,
    examinees,
    room,
    lists,
    subjects,
    errorOf,
    importExaminees,
    next,
    deleteAndExit,
  })
}
