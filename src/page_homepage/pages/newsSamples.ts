/**
 * Builds the sample messages of a news page, grouped into four tabs that each have a label, an
 * icon and a list of entries. An entry is either a short row with a text and a time, or a card
 * with a title, a body and a footer. No field names the kind, so a reader of the list has to tell
 * them apart by a property that only one of them has, such as `title`.
 */
interface Look {
  icon: string
  tint: string
}

/** A row with a timestamp; comments show their image on both sides. */
interface ShortRow extends Look {
  text: string
  time: string
  /**
   * Typed as `true` alone, so a row without a frame leaves the property out.
   */
  isFramed?: true
}

interface NoticeCard extends Look {
  title: string
  status?: string
  body: string
  footer: string
}

/**
 * Listed under two tabs as one and the same object, so changing it in one place would change it in
 * both.
 */
const reminder: NoticeCard = {
  icon: 'i-tabler-calendar-time',
  tint: 'text-gold',
  title: '预约提醒',
  status: '未完成',
  body: '王老师您好，您预约的声乐考试评审尚未完成，请在2023年10月28日18时之前完成评分。',
  footer: '查看详情',
}

const comment: ShortRow = {
  icon: 'i-tabler-message-heart',
  tint: 'text-accent',
  text: '有人给你评论了欧～',
  time: '2023-10-20 10:39:00',
  isFramed: true,
}

const approval = (text: string, time: string): ShortRow => ({
  icon: 'i-tabler-circle-check',
  tint: 'text-success',
  text,
  time,
})

/**
 * The last two characters of `what` name the action: 在线充值 with 200 reads 您的帐户充值成功，在线充值200. So
 * `what` has to end in a two-character verb.
 */
const payment = (icon: string, title: string, what: string, amount: number, footer: string): NoticeCard => ({
  icon,
  tint: 'text-exam',
  title,
  body: `您的帐户${what.slice(-2)}成功，${what}${amount}Velmora，想了解更多去我的-我的帐单中查询。`,
  footer,
})

export const newsTabs: (Look & { label: string; entries: (ShortRow | NoticeCard)[] })[] = [
  {
    label: '系统',
    icon: 'i-tabler-bell',
    tint: 'text-accent',
    entries: [
      {
        icon: 'i-tabler-award',
        tint: 'text-violet',
        title: '悬赏评分记录',
        body: '音准稳定，乐句的呼吸安排得很自然；高音区可以再放松一些，注意结尾处的渐慢。',
        footer: '查看详情',
      },
      reminder,
    ],
  },
  { label: '评论', icon: 'i-tabler-message-2', tint: 'text-exam', entries: [comment, comment, comment, comment] },
  {
    label: '代办',
    icon: 'i-tabler-checklist',
    tint: 'text-gold',
    entries: [
      approval('恭喜！专家申请已经通过审核～', '2023-10-20 10:39:00'),
      approval('恭喜！个人信息认证已经通过审核～', '2023-10-18 10:39:00'),
      approval('恭喜！Tolvar个人帐号注册申请成功～', '2023-10-15 10:39:00'),
      reminder,
      {
        icon: 'i-tabler-clipboard-check',
        tint: 'text-exam',
        title: '成绩已打分完毕',
        body: '王老师您好，本场艺考成绩已全部打分完毕，您可以在考试成绩中下载完整的成绩单。',
        footer: '查看详情',
      },
    ],
  },
  {
    label: '账户',
    icon: 'i-tabler-wallet',
    tint: 'text-violet',
    entries: [
      payment('i-tabler-cash', '充值通知', '在线充值', 200, '账户充值'),
      payment('i-tabler-receipt', '扣费通知', '在线扣费', 20, '账户扣费'),
      payment('i-tabler-credit-card', '支付通知', '在线支付', 100, '消费支付'),
    ],
  },
]
