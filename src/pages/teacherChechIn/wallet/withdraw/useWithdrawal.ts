/*
 * Drives a withdrawal form: it loads the balance and the bank accounts, derives the first problem
 * that blocks the typed sum, and sends the request. Each press is kept in `latest`, so that a
 * withdrawal whose answer got lost can be asked about again, either after the balance has loaded
 * or before the next press is sent. The balance is reloaded after each such question.
 */
import { computed, ref } from 'vue'
import { centsOf, formatAmount } from '@/common/wallet/amounts'
import { BANK_CARD } from '@/common/wallet/bankAccounts'
import { requireUser } from '@/common/wallet/requireUser'
import { getTeacherEarnings, getUserBankAccount, requestWithdrawal } from '@/interface/wallet'
import { useAction, type Action } from '@/mixins/action'
import { useLoaded } from '@/mixins/loaded'
import { showToast } from '@/shell/feedback'
import { onPageShow } from '@/shell/page'
import { findAnswer, type Attempt } from '@/utils/attempt'
import type { Reply } from '@/utils/request'
import { withdrawalProblem } from '@contract/wallet/limits'

const LOAD_FAILED = '数据加载失败，请重试'

/** Typed amounts are whole yuan. */
export const formatAmountInput = (typed: string) => typed.split('.')[0]!.replace(/\D/g, '')

export function useWithdrawal() {
  const amount = ref('')
  const accountId = ref<number>()
  const balance = useLoaded(getTeacherEarnings)
  const accounts = useLoaded(() => getUserBankAccount(BANK_CARD))
  const { isBusy, run, attempt } = useAction()

  const available = computed(() => formatAmount(balance.data.value?.Amount))
  /** Looked up in the current list, so that a deleted account is no longer chosen. */
  const account = computed(() => accounts.data.value?.find(({ Id }) => Id === accountId.value))

  // One reason at a time, in this order: balance not loaded, amount not acceptable, no account
  // chosen. Amounts are compared in cents, so a typed 12 counts as 1200.
  const problem = computed(() => {
    if (balance.state.value !== 'ready') return balance.state.value === 'failed' ? LOAD_FAILED : '加载中...'
    const amountProblem = withdrawalProblem(centsOf(amount.value), centsOf(available.value))
    return amountProblem ?? (account.value ? undefined : '请选择提现账户')
  })

  /** The latest press's; the form may have changed since. */
  let latest: { sum: string; request: (attempt: Attempt) => Reply<void> }

  /** The balance shows what has become of it even if the server can't be asked. */
  const findOutcome = () => findAnswer(attempt, latest.request).finally(balance.reload)

  // `action` is spread after the default success text, so checkLatest can name the sum of the
  // earlier press instead. The failure texts come later and hold for both uses.
  const withdraw = (action: Pick<Action<void>, 'send' | 'findOutcome' | 'loading' | 'success'>) =>
    run({
      success: '提现申请提交成功',
      ...action,
      failure: '提现申请失败',
      unreachable: '提现申请失败，请重试',
      leave: { after: 1500 },
    })

  /** Resolves to whether a withdrawal without an answer was booked. */
  const checkLatest = () =>
    withdraw({ send: findOutcome, loading: '加载中...', success: `${latest.sum}元提现申请提交成功` })

  async function loadBalance() {
    await balance.reload()
    // Without a balance the lost answer is left alone; it is taken up by the next load that works
    // or by the next press.
    if (balance.state.value === 'failed') showToast(LOAD_FAILED)
    else if (attempt.hasLostAnswer()) await checkLatest()
  }

  const hasUser = requireUser()
  onPageShow(() => hasUser && Promise.all([loadBalance(), accounts.reload()]))

  async function send(attempt: Attempt) {
    const reply = await latest.request(attempt)
    // A refusal may come from an outdated form, so the balance and the accounts are renewed before
    // the reply is passed on.
    if (reply && reply.code !== 200) await Promise.all([balance.reload(), accounts.reload()])
    return reply
  }

  async function submit() {
    if (isBusy.value) return
    // Settles the earlier press first. If that withdrawal was booked, this press ends here, which
    // keeps the same sum from being withdrawn twice; otherwise the form is checked as usual.
    if (attempt.hasLostAnswer() && (await checkLatest())) return
    if (problem.value) return showToast(problem.value)
    // Taken before anything is sent, so that edits made during the request change neither this
    // withdrawal nor a later question about it. The account exists here, because `problem` has
    // just ruled out a missing one.
    const [sum, bankId] = [amount.value, account.value!.Id]
    latest = { sum, request: (attempt) => requestWithdrawal(sum, bankId, attempt) }
    await withdraw({ send, findOutcome, loading: '提交中...' })
  }

  const canSubmit = computed(() => !problem.value && !isBusy.value)
  return {
    hasUser,
    amount,
    accountId,
    account,
    accounts,
    available,
    balanceState: balance.state,
    canSubmit,
    loadBalance,
    submit,
  }
}
