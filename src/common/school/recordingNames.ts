import type { Recording } from './recorderSettings'

/** Begins the file's name in the album. */
export const recordingName = ({ num, testStudentName, take, takeCount }: Recording) =>
  `${num}号考生_${testStudentName}${takeCount > 1 ? `_录制${take + 1}` : ''}`

const NAMED_FILE = /^\d+号考生_(.+?)(_录制.)?(_\d{8}-\d{6})?( ?\(\d+\))?\.\w+$/

/** Whom a file from the album shows, if one of the app's recorders has named it. */
export const examineeInName = (fileName: string) => NAMED_FILE.exec(fileName)?.[1]
