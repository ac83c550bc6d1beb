/*
 * Collects the fields of a new examination room and submits them with the examinees found in
 * storage. Each time the page shows, a stored list replaces the one in memory, which is how edits
 * made on other pages arrive. Submitting checks the list and the fields first, then sends; a reply
 * about duplicate names leads to the list view, while success clears the list and closes the form.
 */
import { onUnmounted, reactive, ref, type Ref } from 'vue'
import { findDuplicateNames } from '@/common/school/examineeNames'
import { missingFieldOf, toRoomExaminee, type ExamineeRow } from '@/common/school/newRoom'
import { createTestRoom } from '@/interface/school/tests'
import { useAction } from '@/mixins/action'
import { showToast } from '@/shell/feedback'
import { onPageShow } from '@/shell/page'
import { openPage } from '@/shell/pageStack'
import { getStorage, removeStorage } from '@/shell/storage'

/**
 * The reply's code for a room refused over duplicate names; its data holds those names.
 */
const DUPLICATE_NAMES = 202

/** The form of a new room. Its examinees come from the import page and the list view, through storage. */
export function useRoomForm(testID: number, isOpen: Ref<boolean>, onCreated: () => void) {
  const form = reactive({
    subjectID: '' as number | '',
    venue: '',
    startTime: '',
    endTime: '',
    invigilators: [] as string[],
    judges: [] as string[],
  })
  const examinees = ref<ExamineeRow[]>([])
  let refusedNames: string[] = []
  const { isBusy, run } = useAction({ isOpen, reload: onCreated })

  // Storage must be emptied along with the memory, or the next page show would bring the old list
  // back.
  function discardExaminees() {
    examinees.value = []
    refusedNames = []
    removeStorage('studentsList')
  }

  onPageShow(() => {
    const stored = getStorage('studentsList')
    if (Array.isArray(stored)) examinees.value = stored
  })
  onUnmounted(discardExaminees)

  const selectExcelApp = () =>
    openPage('page_examinationVideo/pages/webView/webView', { pageJump: '/pages/selectFile/selectFile' })

  function viewStudents() {
    if (!examinees.value.length) return showToast('请先上传学生名单')
    void openPage('pages/examination/viewStudentList', {
      data: JSON.stringify(examinees.value),
      repeat: JSON.stringify(refusedNames),
    })
  }

  async function addExaminationRoom() {
    const studentInfo = examinees.value.map(toRoomExaminee)
    if (!studentInfo.length) return showToast('考生名单不能为空')
    if (findDuplicateNames(studentInfo).length) return showToast('请先修改重名考生', { icon: 'error' })
    // The converted rows replace the originals before sending, so the list view opened after a
    // refusal shows what was sent.
    examinees.value = studentInfo
    const room = {
      testID,
      testRoom: form.venue.trim(),
      subjectID: form.subjectID,
      invigilateIDs: form.invigilators.join(','),
      gradeIDs: form.judges.join(','),
      testStartTime: form.startTime,
      testEndTime: form.endTime,
      studentInfo,
    }
    const missing = missingFieldOf(room)
    if (missing) return showToast(missing)
    await run({
      async send(attempt) {
        const reply = await createTestRoom(room, attempt)
        if (reply?.code === DUPLICATE_NAMES) {
          // Set before viewStudents, which serialises these names into the page's query.
          refusedNames = reply.data ?? []
          viewStudents()
        }
        return reply
      },
      done(_names, { message }) {
        // Subject and times are kept, so another room for the same session needs only a venue and
        // people.
        Object.assign(form, { venue: '', invigilators: [], judges: [] })
        discardExaminees()
        showToast(message || '创建成功')
        isOpen.value = false
        onCreated()
      },
    })
  }

  return { form, examinees, isBusy, discardExaminees, selectExcelApp, viewStudents, addExaminationRoom }
}
