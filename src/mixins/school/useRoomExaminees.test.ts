import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { recordingOf, uploadOf, uploadRecording } from '@/common/school/examineeUploads'
import { mergeExaminees } from '@/common/school/mergeExaminees'
import { takeState } from '@/common/school/takeState'
import { getRoomStudents } from '@/interface/school/rooms'
import type { RecordingFile } from '@/shell/recordingFiles'
import { loginOutStorage } from '@/utils/session'
import type { TestRoomStudent } from '@contract/school/rooms'
import { useRoomExaminees } from './useRoomExaminees'

vi.mock('@/interface/school/rooms', () => ({ getRoomStudents: vi.fn() }))
afterEach(() => loginOutStorage())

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

function open(rows: TestRoomStudent[], merge?: typeof mergeExaminees) {
  const room = effectScope().run(() => useRoomExaminees(merge))!
  room.replace(rows)
  const refreshWith = (list: TestRoomStudent[] | Promise<TestRoomStudent[]>) => {
    vi.mocked(getRoomStudents).mockReturnValueOnce(Promise.resolve(list))
    return room.refresh(1)
  }
  const states = () => room.examinees.value.map((examinee) => takeState(examinee, 0, { state: 'idle' }))
  return { ...room, refreshWith, states }
}

function upload(examinee: TestRoomStudent, send: () => Promise<unknown>) {
  const file = { read: async () => new Blob(), saveToAlbum: async () => true, delete: vi.fn() }
  const settings = { quality: 'original' as const, send, successText: () => '', failureText: () => '' }
  uploadRecording({ ...recordingOf(examinee, 1), seconds: 5 }, file as unknown as RecordingFile, settings)
}

test('a list that was asked for before an upload ended does not make the examinee pending again', async () => {
  const room = open([row(1)])
  let answer: (list: TestRoomStudent[]) => void
  const refreshed = room.refreshWith(new Promise((resolve) => (answer = resolve)))
  upload(row(1), async () => undefined)
  await expect.poll(room.states).toEqual(['completed'])
  answer!([row(1)])
  await refreshed
  expect(room.states()).toEqual(['completed'])
})

test('a video on the server ends a failed upload, unless that upload was to replace it', async () => {
  const recorded = (ID: number) => row(ID, { isRecorded: [1] })
  const room = open([row(1), recorded(2)])
  for (const examinee of room.examinees.value) upload(examinee, () => Promise.reject(new Error()))
  await expect.poll(room.states).toEqual(['failed', 'failed'])
  await room.refreshWith([recorded(1), recorded(2)])
  expect(room.states()).toEqual(['completed', 'failed'])
  expect(uploadOf(1)).toBeUndefined()
})

test('a refresh brings absences, videos and new examinees, and leaves uploads, tracks and dropped rows', async () => {
  const room = open([row(1), row(2), row(3), row(4, { choose_Track: '12' }), row(5)], mergeExaminees)
  upload(row(1), () => new Promise(() => undefined))
  await room.refreshWith([
    row(6),
    row(1, { isAbsence: 1 }),
    row(2, { isAbsence: 1 }),
    row(3, { isRecorded: [1] }),
    row(4),
  ])
  await expect.poll(room.states).toEqual(['uploading', 'absent', 'completed', 'pending', 'pending', 'pending'])
  expect(room.examinees.value.map(({ ID }) => ID)).toEqual([1, 2, 3, 4, 5, 6])
  expect(room.examineeOf(4)?.choose_Track).toBe('12')
})
