import { getParentIDName, useClickLog } from '@/mixins/globalClickMixin'
import { openPage } from '@/shell/pageStack'

/** Opens a course and logs the tap under the view's section. */
export function useCourseOpener(section: 1 | 2) {
  const { logFeature } = useClickLog()
  const sectionName = getParentIDName(section)
  return (collectionId: number) => {
    void logFeature(section === 1 ? '精选视频' : '课程视频', sectionName)
    return openPage('pages/courseDetails/courseDetails', { collectionId })
  }
}
