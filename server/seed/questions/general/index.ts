/*
 * Files two chapters of questions under one subject, 乐理.
 */
import type { Chapters } from '../question'
import { intervals } from './intervals'
import { notation } from './notation'

export const general: Record<string, Chapters> = {
  乐理: { 音与记谱法: notation, 音程: intervals },
}
