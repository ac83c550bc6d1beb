/*
 * Checks which examinee's name is read back from a file name.
 */
import { expect, test } from 'vitest'
import { examineeInName, recordingName } from './recordingNames'

/**
 * The underscore inside the name makes sure that the match does not end at the first one.
 */
const recording = { ID: 1, testStudentName: '李_四', num: 12, take: 1, isReplacement: false }

test.each([
  [`${recordingName({ ...recording, takeCount: 1 })}_20261227-091500.mp4`, '李_四'],
  [`${recordingName({ ...recording, takeCount: 2 })}_20261227-091500(2).webm`, '李_四'],
  ['3号考生_王五_录制一.mp4', '王五'],
  ['VID_20261227_091500.mp4', undefined],
])('the file %s shows %s', (fileName, name) => {
  expect(examineeInName(fileName)).toBe(name)
})
