/*
 * Registers the setters that put a test user into a chosen state. Where they can, they go through
 * the feature's own functions, so that the ledger and accounts stay consistent.
 */
import { eq } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { defineTestSetter } from '../../kernel/testControls'
import { updatePointsAccount } from './accounts'
import { FRAME, grantItem, wear } from './dressing'
import { addPoints, totalsOf } from './ledger'
import { nextDraws } from './lottery'
import { items, ownedItems } from './tables'

// Takes the balance to reach, not an amount to add: 130 for a user who has 100 writes an entry of
// 30.
defineTestSetter('points', (userCode, balance: number) =>
  addPoints(userCode, balance - totalsOf(userCode).balance, '余额调整'),
)

defineTestSetter('lotteryChances', (userCode, freeDraws: number) => updatePointsAccount(userCode, { freeDraws }))

defineTestSetter('nextDraw', (userCode, prizeId: number) => nextDraws.set(userCode, prizeId))

defineTestSetter('stock', (_userCode, { exchangeId, stock }: { exchangeId: number; stock: number }) =>
  db.update(items).set({ stock }).where(eq(items.exchangeId, exchangeId)).run(),
)

// Takes off everything the user wears, headwear included, so the given picture is shown by itself.
// An empty address stops there. Otherwise a new item is made for the picture, and it stays
// unlisted because isListed defaults to false.
defineTestSetter('avatarFrame', (userCode, imageUrl: string) => {
  db.update(ownedItems).set({ isWorn: false }).where(eq(ownedItems.userCode, userCode)).run()
  if (!imageUrl) return
  const frame = db
    .insert(items)
    .values({
      itemType: FRAME,
      itemName: '头像框',
      description: '',
      imageUrl,
      velMoraCost: 0,
      stock: 0,
      exchangedCount: 1,
    })
    .returning()
    .get()
  grantItem(userCode, frame.exchangeId)
  wear(userCode, frame)
})
