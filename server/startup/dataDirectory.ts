import { existsSync, mkdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import Database from 'better-sqlite3'
import { dataDirectory } from '../kernel/settings'
import { exitWith } from './shutdown'

/** DATA_DIR may hold other things too: only these are ever erased. */
const DATA_ENTRIES = ['tolvar.db', 'tolvar.db-wal', 'tolvar.db-shm', 'uploads']

/** A second server would sweep away the first one's running uploads. The system frees this lock even after a crash. */
export function lockDataDirectory() {
  if (!dataDirectory) return
  try {
    mkdirSync(dataDirectory, { recursive: true, mode: 0o700 })
    const lock = new Database(join(dataDirectory, 'lock'), { timeout: 3000 })
    lock.exec('pragma journal_mode = memory; begin exclusive')
    process.on('exit', () => lock.close())
  } catch (error) {
    const { code, message } = error as NodeJS.ErrnoException
    const reason = code === 'SQLITE_BUSY' ? '另一个服务正在使用它' : message
    exitWith(`无法使用 ${dataDirectory}：${reason}。可用 DATA_DIR 另选一个目录`)
  }
}

async function confirms(question: string) {
  process.stdout.write(`${question} [y/N] `)
  const lines = createInterface({ input: process.stdin })
  const { value = '' } = await lines[Symbol.asyncIterator]().next()
  lines.close()
  return /^(y|yes|是)$/i.test(value.trim())
}

export async function eraseDataIfConfirmed() {
  const directory = dataDirectory
  if (!directory || !existsSync(join(directory, 'tolvar.db'))) return
  if (!(await confirms(`删除 ${directory} 里所有的账号、记录和上传的文件，重新开始？`)))
    exitWith('已取消，数据没有改动')
  for (const entry of DATA_ENTRIES) rmSync(join(directory, entry), { recursive: true, force: true })
}
