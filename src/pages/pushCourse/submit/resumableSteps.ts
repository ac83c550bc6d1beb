import { errorText } from '@/utils/errorText'
import type { TransferOptions } from '@/utils/transfers'

export interface Step {
  name: string
  /** Shown while it runs. */
  label: string
  /** Its share of the progress bar, relative to the other steps. */
  weight: number
  /** What it sends, read when its turn comes. A step that has succeeded with the same input is skipped. */
  input: () => unknown
  run: (transfer: TransferOptions) => Promise<unknown>
  /** Put before the text of its failure. */
  failurePrefix?: string
}

export interface StepProgress {
  label: string
  percent: number
}

/** The input with which each step last succeeded, by name. */
export type FinishedSteps = Map<string, string>

/** Runs the steps in turn, from where an earlier run stopped; the first failure ends the run. */
export async function runSteps(
  steps: Step[],
  finished: FinishedSteps,
  signal: AbortSignal,
  report: (progress: StepProgress) => void,
) {
  const total = steps.reduce((sum, { weight }) => sum + weight, 0)
  let passed = 0
  for (const { name, label, weight, input, run, failurePrefix = '' } of steps) {
    signal.throwIfAborted()
    const signature = JSON.stringify(input())
    const reportShare = (share: number) =>
      report({ label, percent: Math.floor(((passed + weight * share) / total) * 100) })
    if (finished.get(name) !== signature) {
      finished.delete(name)
      reportShare(0)
      await run({ signal, onProgress: ({ progress }) => reportShare(progress / 100) }).catch((cause) => {
        throw new Error(failurePrefix + errorText(cause, failurePrefix ? '上传请求失败' : '提交失败'), { cause })
      })
      finished.set(name, signature)
    }
    passed += weight
  }
}
