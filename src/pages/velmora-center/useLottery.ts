/*
 * Runs a prize draw from the tap to the shown result. startLottery lets one attempt through at a
 * time, offerDraw chooses between the free draw, the paid draw and a toast, and draw sends the
 * request, moves the light to the won cell and reports the prize. Two flags outlive a single draw:
 * isFree sends the retry of a free draw whose answer was lost to the free endpoint again, and
 * isOutdated forces a reload before the next choice.
 */
import { computed, ref } from 'vue'
import { velmoraApi } from '@/interface/points'
import { useAction } from '@/mixins/action'
import { useLoaded } from '@/mixins/loaded'
import { useTimers } from '@/mixins/timers'
import { prefersReducedMotion } from '@/shell/device'
import { showModal, showToast } from '@/shell/feedback'
import { usePointsStore } from '@/store/modules/points'
import { listOf } from '@/utils/request'
import type { DrawResult } from '@contract/points'
import { displayPrizes, DRAW_COST, lightSteps, outcomeOf, type CurrentPrize } from './lottery'

const UNREACHABLE = '抽奖失败，请稍后重试'
const RESULT_DELAY = 200
const UNLOCK_DELAY = 300

export function useLottery(on: { paid: () => void; result: (prize: CurrentPrize) => void }) {
  const points = usePointsStore()
  const { isBusy: isRunning, run, attempt } = useAction()
  const { after } = useTimers()
  const prizes = useLoaded(() => listOf(velmoraApi.getAllPrizes(), 'prizeId', 'prizeName'))
  void prizes.reload()

  const board = computed(() => displayPrizes(prizes.data.value ?? []))
  const chances = computed(() => points.info?.lotteryChances ?? 0)
  const litCell = ref(-1)
  let isLocked = false
  let isFree = false
  /** After a failed draw the server may know more than we do: it may have charged and paid. */
  let isOutdated = false

  const pause = (time: number) => new Promise<void>((resolve) => after(time, resolve))

  async function reload() {
    const [hasBalance] = await Promise.all([points.refresh(), prizes.reload()])
    // Only the points count here: until they can be fetched, the next offerDraw reloads first.
    isOutdated = !hasBalance
    return hasBalance
  }

  async function runLight(target: number) {
    // With reduced motion the light jumps straight to the target in a single step.
    for (const { delay, cell } of prefersReducedMotion() ? [{ delay: 0, cell: target }] : lightSteps(target)) {
      await pause(delay)
      litCell.value = cell
    }
  }

  async function draw() {
    let prize: CurrentPrize | undefined
    async function done(result: DrawResult) {
      if (!result?.prizeId) throw new Error('抽奖结果异常')
      const outcome = outcomeOf(result, board.value)
      if (isFree) points.update({ lotteryChances: chances.value - 1 })
      else {
        points.update({ totalVelMora: points.balance - DRAW_COST })
        on.paid()
      }
      await runLight(outcome.cell)
      prize = outcome.prize
    }
    litCell.value = 0
    const send = isFree ? velmoraApi.lottery : velmoraApi.lotteryExchange
    await run({ send, done, failure: '抽奖失败', unreachable: UNREACHABLE })
    // done sets prize on its last line, so it is missing whenever no usable result came back.
    if (!prize) {
      litCell.value = -1
      isOutdated = true
      return void reload()
    }
    await Promise.all([points.refresh(), pause(RESULT_DELAY)])
    on.result(prize)
    await pause(UNLOCK_DELAY)
  }

  async function offerDraw() {
    // The free draw may have been used up, and its prize has not been seen.
    if (isFree && attempt.hasLostAnswer()) return draw()
    if ((isOutdated || !points.info) && !(await reload())) return showToast(UNREACHABLE)
    isFree = chances.value > 0
    if (isFree) return draw()
    if (points.balance < DRAW_COST) {
      // So may the last points.
      if (attempt.hasLostAnswer()) return draw()
      return showToast(`抽奖次数不足且Velmora不足${DRAW_COST}点`)
    }
    const content = `您没有免费抽奖次数，确定消耗${DRAW_COST}Velmora进行抽奖吗？`
    if (await showModal({ title: '抽奖确认', content })) await draw()
  }

  async function startLottery() {
    if (isLocked) return
    // The lock also covers the reload and the dialog before a draw, where a second tap could
    // otherwise start another one. It is released after a failure too.
    isLocked = true
    await offerDraw().finally(() => (isLocked = false))
  }

  return { board, prizeState: prizes.state, chances, litCell, isRunning, startLottery }
}
