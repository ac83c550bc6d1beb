import { HOUR, now } from './clock'
import { onReset } from './reset'

/** Of SQLite and of the file system. */
const FULL_DISK: unknown[] = ['SQLITE_FULL', 'ENOSPC', 'EDQUOT']

const isDiskFull = (error: unknown) => FULL_DISK.includes((error as NodeJS.ErrnoException).code)

/** For the user, whom nothing else about an unexpected error concerns. */
export const failureReply = (error: unknown) =>
  isDiskFull(error)
    ? { code: 507, message: '服务器存储空间已满，内容没有保存，请稍后重试' }
    : { code: 500, message: '服务器内部错误' }

let quietUntil = 0
onReset(() => (quietUntil = 0))

/** For the terminal. On a full disk every write fails alike, which it says once an hour. */
export function logFailure(place: string, error: unknown) {
  if (!isDiskFull(error)) return console.error(place, error)
  if (now() < quietUntil) return
  quietUntil = now() + HOUR
  console.error('磁盘空间已满：在腾出空间之前，无法保存任何内容。')
}
