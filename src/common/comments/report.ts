/*
 * Lets the user report a work or a comment. `askReason` gets the reason from an action sheet, or
 * from a prompt if none of the listed ones fits; `report` then sends it with the text and both
 * names, and shows the outcome as a toast.
 */
import { saveReport, type AuthoredTarget } from '@/interface/posts/interactions'
import { showPrompt } from '@/shell/dialogs'
import { showActionSheet, showToast } from '@/shell/feedback'
import { errorText } from '@/utils/errorText'
import { currentUser } from '@/utils/session'
import { MAX_REPORT_REASON } from '@contract/posts/limits'
import type { WorkType } from '@contract/posts/targets'

/**
 * Compared by value in `askReason`, so a list offers free text only if it holds this very entry.
 */
const OTHER = '其他'

const reasons: Record<WorkType, string[]> = {
  post: ['垃圾广告', '色情低俗', '涉嫌诈骗', '违法信息', '侮辱谩骂', OTHER],
  course: ['垃圾广告', '色情低俗', '涉嫌诈骗', '违法违规', '侵权', OTHER],
}

async function askReason(workType: WorkType) {
  // Without a choice the index becomes -1, which no list has, so the reason is undefined.
  const reason = reasons[workType][(await showActionSheet(reasons[workType])) ?? -1]
  if (reason !== OTHER) return reason
  return showPrompt({
    title: '举报原因',
    placeholder: `请输入举报原因（最多${MAX_REPORT_REASON}字）`,
    maxLength: MAX_REPORT_REASON,
  })
}

/** Asks for the reason and reports a post, a course or a comment. `content` is its text, or a course's title. */
export async function report(target: AuthoredTarget, { content, authorName }: { content: string; authorName: string }) {
  const reason = await askReason(target.workType)
  // Ends silently for a dismissed sheet as well as for a blank reason.
  if (!reason?.trim()) return
  const reporter = currentUser()
  if (!reporter) return showToast('请先登录')
  try {
    const reply = await saveReport(target, {
      reportContent: content,
      reportDescription: reason,
      reportedUserName: authorName,
      reporterUserName: reporter.nickname ?? '',
    })
    // An empty reply shows no toast here.
    if (reply?.code === 200) showToast('举报成功', { icon: 'success' })
    else if (reply) showToast(reply.msg || reply.message || '举报失败')
  } catch (error) {
    showToast(errorText(error, '举报失败'))
  }
}
