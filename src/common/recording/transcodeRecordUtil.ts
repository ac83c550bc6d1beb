/*
 * Keeps a log of transcoding runs as one array under a single storage key, and works out
 * statistics, an export and display texts from it. Nothing is cached: readers load the array
 * afresh through `getRecords`, and writers put a whole new array in its place. `addRecord` puts a
 * new run in front, and both the limit on the length and `getRecentRecords` count on that order.
 */
import { getStorage, setStorage } from '@/shell/storage'
import type { VideoQuality } from '@/shell/videoFiles'
import { dayjs, secondsToHHMMSS } from '@/utils/timeUtils'
import type { ConvertSettings } from './ffmpegUtil'

const STORAGE_KEY = 'transcodeRecords'
const MAX_RECORDS = 100
const SIZE_UNITS = ['B', 'KB', 'MB', 'GB']

export interface TranscodeConfig extends Partial<ConvertSettings> {
  mode: 'convert' | 'remux' | 'native'
  nativeQuality?: VideoQuality
}

export interface TranscodeRecord {
  id: string
  timestamp: number
  inputPath: string
  outputPath?: string
  mode: TranscodeConfig['mode']
  config: TranscodeConfig
  result?: { duration: number; avgSpeed: string; avgBitrate: string | number; finalProgress: number }
  startTime: number
  endTime: number
  success: boolean
  error?: string
}

/**
 * A stored value that is no array counts as an empty history, and the next `addRecord` replaces
 * it.
 */
function getRecords() {
  const stored = getStorage<TranscodeRecord[]>(STORAGE_KEY)
  return Array.isArray(stored) ? stored : []
}

/**
 * Group names come from the records themselves, so `count` is at least 1 and never divides by
 * zero. Durations of 98, 99 and 100 give a `totalTime` of 297 and an `avgTime` of 99.
 */
function statisticsBy(records: TranscodeRecord[], groupOf: (record: TranscodeRecord) => string) {
  const entries = [...new Set(records.map(groupOf))].map((name) => {
    const results = records.filter((record) => groupOf(record) === name).map(({ result }) => result)
    const count = results.length
    const totalTime = results.reduce((sum, result) => sum + (result?.duration ?? 0), 0)
    const speeds = results.reduce((sum, result) => sum + (Number(result?.avgSpeed) || 0), 0)
    const avgSpeed = (speeds / count).toFixed(2)
    return [name, { count, totalTime, avgSpeed, avgTime: Math.round(totalTime / count) }] as const
  })
  return Object.fromEntries(entries)
}

function getStatistics() {
  const records = getRecords()
  const succeeded = records.filter(({ success }) => success)
  const converted = succeeded.filter(({ mode }) => mode === 'convert')
  // `successRate` is the number 0 for an empty history, and otherwise text: 3 of 100 give '3.0'.
  return {
    total: records.length,
    success: succeeded.length,
    failed: records.length - succeeded.length,
    successRate: records.length && ((succeeded.length / records.length) * 100).toFixed(1),
    modeStats: statisticsBy(succeeded, ({ mode }) => mode),
    encoderStats: statisticsBy(converted, ({ config }) => config.encoder ?? 'unknown'),
    avgDuration: 0,
    avgSpeed: 0,
  }
}

/** The history of transcoding runs, newest first. */
export const transcodeRecordUtil = {
  getRecords,
  getStatistics,
  addRecord(fields: Omit<TranscodeRecord, 'id' | 'timestamp'>) {
    const timestamp = Date.now()
    const record = { id: timestamp.toString(36) + Math.random().toString(36).slice(2, 7), timestamp, ...fields }
    setStorage(STORAGE_KEY, [record, ...getRecords()].slice(0, MAX_RECORDS))
    return record
  },
  getRecordById: (id: string) => getRecords().find((record) => record.id === id) ?? null,
  getRecentRecords: (count = 10) => getRecords().slice(0, count),
  getRecordsByMode: (mode: string) => getRecords().filter((record) => record.mode === mode),
  // True if the record was there; for an unknown id nothing is written.
  deleteRecord(id: string) {
    const records = getRecords()
    const place = records.findIndex((record) => record.id === id)
    if (place >= 0) setStorage(STORAGE_KEY, records.toSpliced(place, 1))
    return place >= 0
  },
  clearAllRecords: () => setStorage(STORAGE_KEY, []),
  exportRecords: () =>
    JSON.stringify(
      { exportTime: new Date().toISOString(), version: '1.0', statistics: getStatistics(), records: getRecords() },
      null,
      2,
    ),
  formatTime: (time: number) => dayjs(time).format('YYYY-MM-DD HH:mm:ss'),
  formatDuration: (milliseconds = 0) => secondsToHHMMSS(milliseconds / 1000),
  formatFileSize(bytes = 0) {
    // The logarithm below would be -Infinity for zero and negative for a fraction, which is no
    // place in the list of units.
    if (bytes < 1) return '0 B'
    // A unit spans ten powers of two: 1536 has a log2 of about 10.6, so index 1 and '1.5 KB'. The
    // cap leaves anything larger in GB.
    const unit = Math.min(Math.floor(Math.log2(bytes) / 10), SIZE_UNITS.length - 1)
    return `${(bytes / 1024 ** unit).toFixed(1)} ${SIZE_UNITS[unit]}`
  },
}
