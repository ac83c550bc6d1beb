/*
 * Runs the publishing page: starts a form or restores its draft, checks it, sends it and leaves
 * the page. The opening moment is kept with the form's data, so a restored form is built on the
 * same default times. publish checks the fields and asks for confirmation, while saveDraft skips
 * both. Either one passes through locked, which lets one submission run at a time, and then
 * submitForm.
 */
import { reactive, ref, watch } from 'vue'
import { setRefreshFlags } from '@/common/activities/refreshFlags'
import { getUserLocation } from '@/common/activities/userLocation'
import { getActivityCategories, submitActivity } from '@/interface/activities/activityApi'
import { useFieldErrors } from '@/mixins/fieldErrors'
import { useFormDraft } from '@/mixins/formDraft'
import { useTimers } from '@/mixins/timers'
import { changesOf, useUnsavedInput } from '@/mixins/unsavedInput'
import { showModal, showToast } from '@/shell/feedback'
import { chooseLocation } from '@/shell/location'
import { goBack, topPage } from '@/shell/pageStack'
import { errorText } from '@/utils/errorText'
import { withLoading } from '@/utils/request'
import { emptyForm, problemsOf, submissionOf, type ActivityForm } from './form'

const LEAVE_DELAY = 1500

const modes = {
  publish: { loading: '正在发布...', success: '活动发布成功，请等待审核通过！', failure: '发布失败' },
  draft: { loading: '保存中...', success: '草稿已保存', failure: '保存失败' },
}

const tell = (content: string) => showModal({ title: '提示', content, showCancel: false })

export function usePublishing() {
  const { draft, keep, endDraft, attempt } = useFormDraft<{ openedAt: number; formData: ActivityForm }>()
  const openedAt = draft?.openedAt ?? Date.now()
  const formData = reactive(emptyForm(openedAt))
  const categories = ref<{ value: number; label: string }[]>([])
  /** From the first tap until a failure, or until the page has closed. */
  const isSubmitting = ref(false)
  const { after } = useTimers()
  const { checkAll, errorOf } = useFieldErrors(() => problemsOf(formData, Date.now()))
  // The first category chooses itself.
  const isChanged = changesOf(() => ({ ...formData, categoryId: '' }))
  useUnsavedInput(() => !isSubmitting.value && isChanged())
  // Must come before the watch on startTime is set up below; otherwise restoring a draft would
  // overwrite its enrollment end with its start time.
  Object.assign(formData, draft?.formData)
  keep(() => ({ openedAt, formData }))

  async function fetchCategories() {
    const reply = await getActivityCategories().catch(() => undefined)
    if (reply?.code !== 200 || !Array.isArray(reply.data))
      return showToast(reply ? '加载分类失败' : '加载分类失败，请稍后重试')
    categories.value = reply.data.map(({ id, name }) => ({ value: id, label: name || '请选择分类' }))
    // Keeps a category that came with a draft and otherwise takes the first one. If there are
    // none, it stays empty and submissionOf sends null.
    formData.categoryId ||= categories.value[0]?.value ?? ''
  }

  async function choosePlace() {
    try {
      const place = await chooseLocation(() => withLoading('定位中...', getUserLocation))
      // Without a chosen place the old location and its coordinates stay together unchanged.
      if (place) Object.assign(formData, { location: place.name, latitude: place.latitude, longitude: place.longitude })
    } catch (error) {
      showToast(errorText(error, '无法获取您的位置信息'))
    }
  }

  /** Resolves to whether the server took the form. */
  async function submitForm(isDraft: boolean) {
    const { loading, success, failure } = isDraft ? modes.draft : modes.publish
    // Noted before the first wait, to tell later whether this page is still on top.
    const page = topPage.value
    try {
      const reply = await withLoading(loading, () =>
        attempt.run(() => submitActivity(submissionOf(formData, isDraft), attempt)),
      )
      // A reply with another code throws its own message, or the general failure text if it has
      // none.
      if (reply?.code !== 200) throw new Error(reply && (reply.message || failure))
    } catch (error) {
      // When the answer was lost, the server may have taken the activity all the same, so the
      // flags are set as after a success.
      if (attempt.hasLostAnswer()) setRefreshFlags()
      void tell(errorText(error, `${failure}，请重试`))
      return false
    }
    // Reached only after a success; a failure returns earlier and leaves the draft in place for
    // another try.
    endDraft()
    setRefreshFlags()
    // Goes on when the message is closed or after 1500 ms, whichever comes first.
    await Promise.race([tell(success), new Promise<void>((resolve) => after(LEAVE_DELAY, resolve))])
    // If another page has come to the top meanwhile, going back would close that one instead.
    if (topPage.value === page) await goBack()
    return true
  }

  // Ignores a second tap while the first is being handled. After a success submit yields true, so
  // the lock stays on while the page closes; a failure or a declined question yields false and
  // opens it again.
  async function locked(submit: () => Promise<boolean>) {
    if (isSubmitting.value) return
    isSubmitting.value = true
    isSubmitting.value = await submit()
  }

  function publish() {
    const refusal = checkAll()
    if (refusal) return showToast(refusal)
    const question = { title: '发布确认', content: '确定要发布此活动申请吗？' }
    return locked(async () => (await showModal(question)) && submitForm(false))
  }

  const saveDraft = () => locked(() => submitForm(true))

  // Each new start time replaces the enrollment end, even one that was set by hand, so the
  // enrollment end has to be chosen after the start.
  watch(
    () => formData.startTime,
    (start) => (formData.enrollmentEndTime = start),
  )
  void fetchCategories()

  return { formData, categories, isSubmitting, errorOf, choosePlace, publish, saveDraft }
}
