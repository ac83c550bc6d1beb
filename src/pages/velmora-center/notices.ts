/**
 * Supplies the titles and amount texts for notices about a changed balance.
 */
const SYNCED = 'Velmora已同步'

export const noticeTitles = {
  points: SYNCED,
  exp: '经验已同步',
  task: '任务奖励已同步',
  signin: '签到奖励已同步',
  lottery: '抽奖奖励已同步',
  book: SYNCED,
  phone: SYNCED,
  exchange: '兑换抽奖次数成功',
  lottery_cost: '抽奖消费',
}

/** A change of the balance; the amount is negative for spending. */
export interface PointNotice {
  type: keyof typeof noticeTitles
  amount: number
}

/**
 * A negative number brings its own sign, so only the plus is added.
 */
export const signed = (amount: number) => (amount > 0 ? `+${amount}` : String(amount ?? 0))

/**
 * An amount of 0 gives no line; 5 of type exp gives `+5 经验`.
 */
export const amountLine = ({ type, amount }: PointNotice) =>
  amount ? `${signed(amount)} ${type === 'exp' ? '经验' : 'Velmora'}` : ''
