import { dayjs } from '@/utils/timeUtils'
import type { ArtScoreEntry } from '@contract/creator/artScore'

export function formatRecord({ ID, ArtTypeName, ArtType, TaskExchangeID, CreateTime, ArtScore }: ArtScoreEntry) {
  const time = dayjs(CreateTime || null)
  return {
    id: ID,
    title: ArtTypeName || (TaskExchangeID ? `${ArtType}-${TaskExchangeID}` : ArtType),
    time: time.isValid() ? time.format('M月D日 HH:mm') : '',
    amount: ArtScore,
  }
}
