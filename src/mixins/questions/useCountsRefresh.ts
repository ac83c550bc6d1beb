import { sendQueuedUploads } from '@/common/questions/practiceUploadQueue'
import { onPageShow } from '@/shell/page'

/** Calls `load` whenever the page is shown, and again after queued answers have been uploaded. */
export const useCountsRefresh = (load: () => unknown) =>
  onPageShow(async () => {
    void load()
    if (await sendQueuedUploads()) void load()
  })
