/*
 * Lists an examinee's recorded takes for playback, each with a key, a label and an address.
 */
import type { TestRoomStudent } from '@contract/school/rooms'
import { videoAddress } from './videoAddress'

/**
 * One entry per possible take, so a third take would never be listed.
 */
const TAKE_NAMES = ['(第一次录制)', '(第二次录制)']

/** The videos that an examinee has recorded. */
export const recordedTakes = ({ ID, testStudentName, testStudentSex, isRecorded, videoUrl }: TestRoomStudent) =>
  TAKE_NAMES.map((takeName, take) => ({
    key: `${ID} ${take}`,
    label: `${testStudentName},${testStudentSex}${videoUrl.length > 1 ? takeName : ''}`,
    url: videoAddress(videoUrl[take]),
  })).filter((_, take) => isRecorded[take] === 1)

export type RecordedTake = ReturnType<typeof recordedTakes>[number]
