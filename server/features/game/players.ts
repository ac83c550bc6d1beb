import { eq } from 'drizzle-orm'
import type { LevelInfo } from '@contract/game'
import { accountOf, iconOf } from '../../kernel/accounts'
import { db } from '../../kernel/database'
import { defineTestSetter } from '../../kernel/testControls'
import { gameLevels } from './tables'

const beginner = { myLevel: '1', myScore: 0, maxScore: 0, winNub: 0, loseNub: 0, winRate: '0' }

defineTestSetter('gameLevel', (userCode, level: Partial<LevelInfo>) =>
  db
    .insert(gameLevels)
    .values({ ...level, userCode })
    .onConflictDoUpdate({ target: gameLevels.userCode, set: level })
    .run(),
)

export const playerOf = (userCode: string): LevelInfo => ({
  userCode,
  nickname: accountOf(userCode)?.nickname ?? '',
  icon: iconOf(userCode),
  ...beginner,
  ...db.select().from(gameLevels).where(eq(gameLevels.userCode, userCode)).get(),
})
