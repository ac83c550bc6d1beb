import { computed, ref } from 'vue'
import { centsOf, formatAmount } from '@/common/wallet/amounts'
import { BANK_CARD } from '@/common/wallet/bankAccounts'
import { requireUser } from '@/common/wallet/requireUser'
import { getTeacherEarnings, getUserBankAccount, requestWithdrawal } from '@/interface/wallet'
import { useAction } from '@/mixins/action'
import { useLoaded } from '@/mixins/loaded'
import { showToast } from '@/shell/feedback'
import { onPageShow } from '@/shell/page'
import type { Attempt } from '@/utils/attempt'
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

  const problem = computed(() => {
    if (balance.state.value !== 'ready') return balance.state.value === 'failed' ? LOAD_FAILED : '加载中...'
    const amountProblem = withdrawalProblem(centsOf(amount.value), centsOf(available.value))
    return amountProblem ?? (account.value ? undefined : '请选择提现账户')
  })

  let balanceAfter = 0
  const findOutcome = async () =>
    centsOf(available.value) === balanceAfter ? { code: 200, data: undefined } : undefined

  const withdraw = (request: typeof send) =>
    run({
      send: request,
      findOutcome: () => balance.reload().then(findOutcome),
      loading: '提交中...',
      success: '提现申请提交成功',
      failure: '提现申请失败',
      unreachable: '提现申请失败，请重试',
      leave: { after: 1500 },
    })

  async function loadBalance() {
    await balance.reload()
    if (balance.state.value === 'failed') showToast(LOAD_FAILED)
    // A balance that comes later also tells whether the withdrawal was booked.
    else if (attempt.hasLostAnswer()) await withdraw(findOutcome)
  }

  const hasUser = requireUser()
  onPageShow(() => hasUser && Promise.all([loadBalance(), accounts.reload()]))

  async function send(attempt: Attempt) {
    const reply = await requestWithdrawal(amount.value, account.value!.Id, attempt)
    if (reply && reply.code !== 200) await Promise.all([balance.reload(), accounts.reload()])
    return reply
  }

  async function submit() {
    if (isBusy.value) return
    if (problem.value) return showToast(problem.value)
    balanceAfter = centsOf(available.value) - centsOf(amount.value)
    await withdraw(send)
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
