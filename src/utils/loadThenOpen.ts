import { showToast } from '@/shell/feedback'
import { openAfter } from '@/shell/pageStack'
import { errorText } from './errorText'
import { withLoading } from './request'

/**
 * Asks the server about what a sheet or a question is for: others may have changed it since the page was loaded. Nothing
 * opens when that fails, or once the user has moved on.
 */
export const loadThenOpen = <Item>(load: () => Promise<Item | undefined>, open: (item: Item) => unknown) =>
  openAfter(
    withLoading('', load).catch((error) => void showToast(errorText(error, '加载失败，请检查网络后重试'))),
    (item) => item && open(item),
  )
