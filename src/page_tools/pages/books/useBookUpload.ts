/*
 * Keeps the type and file chosen in a form and uploads them. Picking stores the file at once, and
 * `canUpload` turns true when a type is chosen too and no upload is running. After a successful
 * upload the picked temporary file is deleted, the sheet closes and the owner is told through
 * `onUploaded`.
 */
import { computed, ref, type Ref } from 'vue'
import { uploadBook } from '@/interface/books'
import { useAction } from '@/mixins/action'
import { useTimers } from '@/mixins/timers'
import { showModal, showToast } from '@/shell/feedback'
import { PICK_CANCELLED } from '@/shell/fileModule'
import { errorText } from '@/utils/errorText'
import { filePickerPlugin, type PickedFile } from '@/utils/filePickerPlugin'

const LARGE_FILE_BYTES = 50 * 1024 * 1024
/** Just after the toast that names the file. */
const WARNING_DELAY = 2100

/** The form of the upload sheet. */
export function useBookUpload(isOpen: Ref<boolean>, onUploaded: () => void) {
  const bookTypeId = ref<number>()
  const file = ref<PickedFile>()
  const { isBusy, run } = useAction({ isOpen, reload: onUploaded })
  const { after } = useTimers()
  // A type id of 0 counts as not chosen.
  const canUpload = computed(() => Boolean(bookTypeId.value && file.value && !isBusy.value))

  const warnOfLargeFile = () =>
    showModal({ title: '提示', content: '文件较大（超过50MB），上传可能需要较长时间', showCancel: false })

  async function selectFile() {
    if (!filePickerPlugin.isAvailable()) return showToast('文件选择插件不可用')
    const result = await filePickerPlugin
      .selectSingleFile({ title: '选择书籍文件' })
      .catch((error) => ({ success: false as const, message: errorText(error, '选择失败') }))
    // Cancelling is silent, other failures show their message, and an earlier file stays chosen in
    // both cases.
    if (!result.success) return result.message === PICK_CANCELLED ? undefined : showToast(result.message)
    file.value = result.file
    showToast(`已选择: ${result.file.fileName}`)
    // The file is already accepted here, so the dialog only informs. Exactly 50 MB gives no
    // warning.
    if (result.file.size > LARGE_FILE_BYTES) after(WARNING_DELAY, warnOfLargeFile)
  }

  // Call it only while `canUpload` is true: without a file, reading `filePath` throws.
  function confirmUpload() {
    // Read now: by the time of the reply the form may hold another file.
    const { filePath } = file.value!
    return run({
      send: (attempt) => uploadBook(filePath, bookTypeId.value!, attempt),
      loading: '上传中...',
      failure: '上传失败',
      done(_book, { message }) {
        showToast(message || '上传成功')
        filePickerPlugin.deleteTempFile(filePath)
        isOpen.value = false
        onUploaded()
      },
    })
  }

  return { bookTypeId, file, canUpload, selectFile, confirmUpload }
}
