/*
 * Turns a ledger entry into the fields of one row; an empty type name or an exchange ID of 0
 * counts as absent when the title is chosen.
 */
import { timeText } from '@/utils/timeUtils'
import type { ArtScoreEntry } from '@contract/creator/artScore'

export function formatRecord({ ID, ArtTypeName, ArtType, TaskExchangeID, CreateTime, ArtScore }: ArtScoreEntry) {
  return {
    id: ID,
    title: ArtTypeName || (TaskExchangeID ? `${ArtType}-${TaskExchangeID}` : ArtType),
    time: timeText(CreateTime, 'M月D日 HH:mm'),
    amount: ArtScore,
  }
}
