/*
 * Puts a recording session through accidents and checks what a restart sends to the server and
 * what it only offers to the user. The camera, the server call, the compression and the album are
 * faked, while files, upload queue and recovery are the real ones. Tests therefore share the disk
 * and `uploadJobs`, and the hooks sign in user 1, open a recorder and afterwards delete what is
 * left.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick, type EffectScope } from 'vue'
import { recoverRecordings } from '@/common/recording/recovery'
import { unsentList } from '@/common/recording/unsentList'
import { heldUploads, uploadJobs } from '@/common/recording/uploadQueue'
import { recordingOf } from '@/common/school/examineeUploads'
import { uploadRecordedVideo } from '@/interface/school/rooms'
import { openAbandonedFiles } from '@/shell/recordingFiles'
import { beginSession, loginOutStorage } from '@/utils/session'
import type { TestRoomStudent } from '@contract/school/rooms'
import { useRecordingSession, type RecordingSession } from './useRecordingSession'

vi.mock('@/interface/school/rooms', () => ({ uploadRecordedVideo: vi.fn() }))
vi.mock('@/utils/mediaCompress', () => ({ mediaCompress: { compressVideo: async (path: string) => path } }))
vi.mock('@/shell/native', () => ({ native: { saveToAlbum: async () => undefined } }))

const device = vi.hoisted(() => ({ lose: () => undefined as void }))
vi.mock('@/shell/camera', () => ({
  async openCamera(onLost: () => void) {
    device.lose = onLost
    function capture(onSlice: (slice: Blob) => void) {
      // One slice at once is enough for a take; with none, the recorder reports a failure and
      // returns to idle.
      onSlice(new Blob(['slice']))
      let stop!: () => void
      const ended = new Promise<void>((resolve) => (stop = resolve))
      return { stop: () => stop(), ended }
    }
    return { stream: {}, extension: () => 'mp4', close: vi.fn(), capture }
  },
}))

const examinee = { ID: 1, testStudentName: '张三', isRecorded: [0] } as TestRoomStudent
const sent = vi.mocked(uploadRecordedVideo)

let scope: EffectScope
let session: RecordingSession

function openRecorder() {
  scope = effectScope()
  session = scope.run(() => useRecordingSession('current'))!
  return session.recorder.initialize()
}

/**
 * Resolves with the take still unconfirmed. Waiting for it matters, because it is set some time
 * after the stop, and `upload` and `setAside` do nothing without it.
 */
async function record(stop = () => session.recorder.stop()) {
  session.start(recordingOf(examinee), {})
  await expect.poll(() => session.recorder.state).toBe('recording')
  stop()
  await expect.poll(() => session.recorder.take).toBeTruthy()
}

async function uploadOffline() {
  // Only the next call fails; later ones fall back to the success set in `beforeEach`, so a retry
  // after the restart can get through.
  sent.mockRejectedValueOnce(new Error('offline'))
  await record()
  session.upload()
  await expectStates('failed')
}

const states = () => [...uploadJobs.values()].map(({ state }) => state)
const expectStates = (...expected: string[]) => expect.poll(states).toEqual(expected)

async function reconnect() {
  for (const event of ['offline', 'online']) {
    window.dispatchEvent(new Event(event))
    // Gives watchers a turn after each event; two changes within one tick could cancel out unseen.
    await nextTick()
  }
}

/** The app is gone without a word; what its next start finds is what lies on disk. */
async function killAndRestart() {
  loginOutStorage()
  beginSession({ userCode: '1' }, 'token')
  await recoverRecordings()
}

beforeEach(async () => {
  beginSession({ userCode: '1' }, 'token')
  // The reset also drops rejections that an earlier test queued and never used.
  sent.mockReset().mockResolvedValue(undefined)
  await openRecorder()
})

afterEach(async () => {
  scope.stop()
  // Disposal starts work on the files without waiting for it, so it gets a turn before they are
  // deleted.
  await new Promise((resolve) => setTimeout(resolve))
  loginOutStorage()
  for (const file of await openAbandonedFiles('1')) await file.delete()
})

/**
 * `sends` counts the server calls after the restart and `offers` the recordings then held for the
 * user's decision; both are 0 when left out.
 */
const accidents: Record<string, { happen: () => unknown; sends?: number; offers?: number }> = {
  'a stop without an answer': { happen: () => record(), offers: 1 },
  'back instead of an answer': {
    async happen() {
      await record()
      scope.stop()
      // Closing the screen saves the take in the background, and the restart must not come before
      // it is held.
      await expectStates('held')
    },
    offers: 1,
  },
  'a lost camera': { happen: () => record(device.lose), offers: 1 },
  'a confirmed upload that failed': { happen: uploadOffline, sends: 1 },
  'a failed upload, and a second recording that is to be done anew': {
    async happen() {
      await uploadOffline()
      await record()
      // Setting the second take aside also holds the earlier upload of the same examinee, so the
      // restart sends neither and offers both.
      session.setAside()
    },
    offers: 2,
  },
  'a failed upload whose successor is confirmed': {
    async happen() {
      await uploadOffline()
      sent.mockRejectedValueOnce(new Error('offline'))
      await record()
      session.upload()
      // Confirming the successor holds the first recording. The restart then makes one call and
      // offers nothing, not even the held one.
      await expectStates('held', 'failed')
    },
    sends: 1,
  },
  'a refusal': {
    async happen() {
      // The `code` marks an answer from the server. Unlike the offline error it leads to
      // `refused`, and the recording is offered instead of sent again.
      sent.mockRejectedValueOnce(Object.assign(new Error('该考生已有视频'), { code: 202 }))
      await record()
      session.upload()
      await expectStates('refused')
    },
    offers: 1,
  },
}

test('a recording names the one that was sent since it was made, so that it may take its place', async () => {
  for (let count = 0; count < 2; count++) {
    await record()
    session.setAside()
  }
  const [first, second] = [...uploadJobs.values()]
  // An attempt that ends in an error still counts as sent: the second recording has to name the
  // first one's id.
  sent.mockRejectedValueOnce(new Error('offline'))
  first!.retry()
  await expect.poll(() => first!.state).toBe('failed')
  second!.retry()
  await expect
    .poll(() => sent.mock.lastCall?.[0])
    .toMatchObject({ recordingID: second!.file.id, formerRecordingIDs: expect.arrayContaining([first!.file.id]) })
})

test('the take of somebody who has left is not offered to the next user', async () => {
  await record()
  loginOutStorage()
  beginSession({ userCode: '2' }, 'token')
  // The take is left behind while user 2 is signed in, but its file still belongs to user 1, who
  // owned the recorder when it was opened.
  scope.stop()
  await recoverRecordings()
  expect(uploadJobs.size).toBe(0)
  await killAndRestart()
  await expectStates('held')
})

test.each(Object.keys(accidents))('after %s only what was confirmed is sent, and the rest is offered', async (name) => {
  const { happen, sends = 0, offers = 0 } = accidents[name]!
  await happen()
  // Forgets the calls made during the accident itself but keeps the mocked answer, so that `sends`
  // covers only the time after the restart.
  sent.mockClear()
  await killAndRestart()
  await reconnect()
  await expect.poll(() => uploadJobs.size).toBe(offers)
  expect(sent).toHaveBeenCalledTimes(sends)
  expect(heldUploads()).toHaveLength(offers)
  expect(unsentList.isAnnounced).toBe(offers > 0)
})
