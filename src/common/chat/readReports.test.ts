/*
 * Runs the read reports against a fake hub that refuses the first call and accepts the later ones.
 * The text of the refusal decides whether the reports switch to `MarkAsRead` or stay with ids.
 */
import { expect, it, vi } from 'vitest'
import type { HubConnection } from '@/common/hub/hubConnection'
import { HubInvocationError } from '@/common/hub/signalR'
import { eventually } from '../../../tests/eventually'
import { openReadReports } from './readReports'

const read = (messageId: string) => ({ messageId, timestamp: '2026-12-26T08:00:00.000Z' })

function open(refusal: string) {
  const invoke = vi.fn().mockRejectedValueOnce(new HubInvocationError(refusal)).mockResolvedValue(true)
  return { invoke, reads: openReadReports({ invoke } as unknown as HubConnection, () => {}) }
}

it('falls back to MarkAsRead for a hub without reports by id, but only when the user opens the chat', async () => {
  const { invoke, reads } = open("Unknown hub method 'MarkMessagesAsRead'")
  // `repeat` does not mark the chat as opened, so the report ends after the refused call and stays
  // pending; `add` marks it and flushes by itself.
  reads.repeat('9', read('a'))
  await reads.flush()
  expect(invoke).toHaveBeenCalledTimes(1)
  reads.add('9', read('b'))
  await eventually(() => expect(reads.isPending('9')).toBe(false))
  expect(invoke.mock.calls.slice(1)).toEqual([['MarkAsRead', '9']])
})

it('repeats a report that failed for another reason', async () => {
  const { invoke, reads } = open('服务器内部错误')
  reads.add('9', read('a'))
  // `add` has already started a report, and a flush skips a partner whose report is still running,
  // hence the repeated tries.
  await eventually(async () => {
    await reads.flush()
    expect(reads.isPending('9')).toBe(false)
  })
  expect(invoke.mock.calls).toEqual(Array(2).fill(['MarkMessagesAsRead', '9', ['a']]))
})
