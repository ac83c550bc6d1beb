import { watch } from 'vue'
import { systemMessageData } from '@/common/notices/unreadMessage'

/** When the user gets a new fan or a system message, such as the end of a review: the own figures may have changed. */
export function onOwnNews(handler: () => unknown) {
  watch(systemMessageData, (counts, former) => {
    if ((['sumCount', 'userMsgCount'] as const).some((kind) => Number(counts[kind]) > Number(former[kind]))) handler()
  })
}
