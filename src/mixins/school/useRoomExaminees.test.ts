/*
 * Checks how a room's list combines fetched rows with uploads that run or end on this device.
 * `open` builds the list with a mocked request, and `upload` puts a real recording file into the
 * queue with a chosen server answer. The expected states come from `takeState`, which sees both
 * the row and the examinee's upload, so most checks poll until the queue has caught up.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { addExamineeUpload, recordingOf, uploadOf } from '@/common/school/examineeUploads'
import { mergeExaminees } from '@/common/school/mergeExaminees'
import { takeState } from '@/common/school/takeState'
import { getRoomStudents, uploadRecordedVideo } from '@/interface/school/rooms'
import { createRecordingFile } from '@/shell/recordingFiles'
import { beginSession, loginOutStorage } from '@/utils/session'
import { videoRefusals, type TestRoomStudent } from '@contract/school/rooms'
import { useRoomExaminees } from './useRoomExaminees'

vi.mock('@/interface/school/rooms', () => ({ getRoomStudents: vi.fn(), uploadRecordedVideo: vi.fn() }))
vi.mock('@/utils/mediaCompress', () => ({ mediaCompress: { compressVideo: async (path: string) => path } }))
// `void` keeps the hook from returning a value, since Vitest would call a returned function as
// cleanup.
beforeEach(() => void beginSession({ userCode: '1' }, 'token'))
afterEach(() => loginOutStorage())

/**
 * Each row needs its own `isRecorded` array, because `markUploadedTakes` writes into it.
 */
const row = (ID: number, fields: Partial<TestRoomStudent> = {}) =>
  ({
    ID,
    testStudentName: `考生${ID}`,
    isRecorded: [0],
    isAbsence: 0,
    choose: 0,
    choose_Track: '',
    ...fields,
  }) as TestRoomStudent

/**
 * Without `merge` the composable's default applies, and a fetched list replaces the known one
 * entirely.
 */
function open(rows: TestRoomStudent[], merge?: typeof mergeExaminees) {
  const room = effectScope().run(() => useRoomExaminees(merge))!
  room.replace(rows)
  const refreshWith = (list: TestRoomStudent[] | Promise<TestRoomStudent[]>) => {
    // `Promise.resolve` passes a promise through as it is, so a test can hold back the answer.
    vi.mocked(getRoomStudents).mockReturnValueOnce(Promise.resolve(list))
    return room.refresh(1)
  }
  const states = () => room.examinees.value.map((examinee) => takeState(examinee, 0, { state: 'idle' }))
  return { ...room, refreshWith, states }
}

async function upload(examinee: TestRoomStudent, send: () => Promise<void>) {
  vi.mocked(uploadRecordedVideo).mockImplementation(send)
  const subject = { ...recordingOf(examinee), kind: 'testStudent', recorder: 'current' } as const
  const file = await createRecordingFile('1', 'a.mp4', subject)
  await file.append(new Blob(['video']))
  // Confirms the recording before it is queued, in the same order as `upload` of the recording
  // session; a take that is set aside goes without this note.
  await file.updateNote({ state: 'toSend' })
  addExamineeUpload(subject, file)
}

test('a list that was asked for before an upload ended does not make the examinee pending again', async () => {
  const room = open([row(1)])
  let answer: (list: TestRoomStudent[]) => void
  const refreshed = room.refreshWith(new Promise((resolve) => (answer = resolve)))
  void upload(row(1), async () => undefined)
  await expect.poll(room.states).toEqual(['completed'])
  // The late list is still accepted: `open` made the version 1, `refresh` made it 2, and the
  // upload did not raise it. What keeps the examinee completed is `replace`, which marks take 0 in
  // the new row again.
  answer!([row(1)])
  await refreshed
  expect(room.states()).toEqual(['completed'])
})

test('a refused upload leaves an examinee with another video completed, and one without to be recorded', async () => {
  const room = open([row(1), row(2)])
  const refuse = (code: number) => () => Promise.reject(Object.assign(new Error('请重试'), { code }))
  // This code says that the server already has a video, which counts as completed; the 201 below
  // leaves the examinee failed, with the server's text as the reason.
  await upload(row(1), refuse(videoRefusals.hasVideo))
  await expect.poll(room.states).toEqual(['completed', 'pending'])
  await upload(row(2), refuse(201))
  await expect.poll(room.states).toEqual(['completed', 'failed'])
  expect(uploadOf(2)?.refusal).toBe('请重试')
})

test('a refresh brings absences, videos and new examinees, and leaves uploads, tracks and dropped rows', async () => {
  const room = open([row(1), row(2), row(3), row(4, { choose_Track: '12' }), row(5)], mergeExaminees)
  // The answer never comes, so examinee 1 stays in `uploading` through the refresh, even though
  // the fetched row calls them absent.
  void upload(row(1), () => new Promise(() => undefined))
  await room.refreshWith([
    row(6),
    row(1, { isAbsence: 1 }),
    row(2, { isAbsence: 1 }),
    row(3, { isRecorded: [1] }),
    row(4),
  ])
  await expect.poll(room.states).toEqual(['uploading', 'absent', 'completed', 'pending', 'pending', 'pending'])
  // Known rows keep their places, 5 stays although the fetched list lacks it, and 6 goes to the
  // end although it came first.
  expect(room.examinees.value.map(({ ID }) => ID)).toEqual([1, 2, 3, 4, 5, 6])
  expect(room.examineeOf(4)?.choose_Track).toBe('12')
})
