import { fetchUnreadCount } from '@/common/notices/unreadMessage'
import { markNoticesRead } from '@/interface/notices/interactions'
import { usePagedList } from '@/mixins/pagedList'
import { usePage } from '@/shell/page'
import type { Interaction } from '@contract/notices'

const PAGE_SIZE = 10
const MAX_PAGE_SIZE = 100

/** The list of like or comment notices. Its first page holds all that are new; what has loaded is marked read. */
export function useInteractionNotices<Notice extends Interaction>(
  type: Parameters<typeof markNoticesRead>[0],
  getNotices: (page: number, size: number) => Promise<Notice[] | undefined>,
) {
  const unread = Math.trunc(Number(usePage<'pages/message/likes'>().query.size)) || 0
  const list = usePagedList({
    size: Math.min(PAGE_SIZE + Math.max(0, unread), MAX_PAGE_SIZE),
    keyOf: (notice: Notice) => notice.noticeID,
    async load(page, size) {
      const notices = await getNotices(page, size)
      if (notices) markNoticesRead(type).then(fetchUnreadCount, () => undefined)
      return notices
    },
  })
  void list.reload()
  return list
}
