/*
 * Downloads a picture and stores it in the album after a permission check.
 */
import { usePermission } from '@/mixins/permissionMixin'
import { showToast } from '@/shell/feedback'
import { native } from '@/shell/native'
import { requestDownload } from '@/utils/transfers'

/** Saves a picture to the album, once that is allowed. */
export function useSavePicture() {
  const { checkPermissionsWithExplain } = usePermission()

  return async (url: string) => {
    if (!(await checkPermissionsWithExplain('IMAGE_SAVE'))) return
    // Names the step in progress, so one catch can report either failure.
    let failure = '下载失败'
    try {
      const { tempFilePath } = await requestDownload({ url })
      failure = '保存失败'
      // A URL ending in ".png" gives "image.png"; one ending in "?w=2" gives "image.jpg".
      await native.saveToAlbum(tempFilePath, `image${/\.\w+$/.exec(url)?.[0] ?? '.jpg'}`)
      showToast('保存成功', { icon: 'success' })
    } catch (error) {
      console.error(`${failure}:`, error)
      showToast(failure)
    }
  }
}
