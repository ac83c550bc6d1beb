import type { DrawCost, DrawResult, LotteryPrize } from '@contract/points'

export const DRAW_COST: DrawCost = 10

const CELL_COUNT = 8
const NO_WIN_IDS = [1, 2]

export type BoardPrize = Omit<LotteryPrize, 'prizeId' | 'description'> & {
  prizeId: number | string
  description?: string
}

/** Always eight, clockwise from the top left corner. */
export const displayPrizes = (prizes: LotteryPrize[]) =>
  Array.from(
    { length: CELL_COUNT },
    (_, index): BoardPrize =>
      prizes[index] ?? {
        prizeId: `${prizes.length ? 'empty' : 'default'}-${index}`,
        prizeName: '谢谢参与',
        imageUrl: '',
        prizeType: 1,
      },
  )

/** The light's way from cell 0 to the target: two quick rounds, then ever slower. Each step comes after its delay. */
export function lightSteps(target: number) {
  const steps: { delay: number; cell: number }[] = []
  let delay = 100
  while (delay <= 250 || steps.at(-1)!.cell !== target) {
    const taken = steps.push({ delay, cell: (steps.length + 1) % CELL_COUNT })
    delay = taken < CELL_COUNT ? 80 : taken < 2 * CELL_COUNT ? 120 : delay + 40
  }
  return steps
}

/** What a draw won and where the light stops: anywhere, for a prize that is not on the board. */
export function outcomeOf({ prizeId, prizeName, imageUrl, velMoraReward }: DrawResult, board: BoardPrize[]) {
  const cell = board.findIndex((prize) => prize.prizeId === prizeId)
  const isWin = !NO_WIN_IDS.includes(prizeId)
  return {
    cell: cell < 0 ? Math.floor(Math.random() * CELL_COUNT) : cell,
    prize: {
      id: prizeId,
      name: prizeName || (isWin ? '神秘奖品' : '谢谢参与'),
      value: velMoraReward ?? 0,
      image: imageUrl,
      description: board[cell]?.description || (isWin ? '恭喜中奖！' : '谢谢参与'),
      isWin,
    },
  }
}

export type CurrentPrize = ReturnType<typeof outcomeOf>['prize']
