/*
 * Manages the avatar decorations that users own for a limited time. A user has one row per item,
 * which grantItem creates or extends, wear marks as worn, and itemsOf reads back while it has not
 * expired. Expired rows stay in the table, so reads that matter to the user go through itemsOf.
 */
import { and, desc, eq, gt, inArray, type SQL } from 'drizzle-orm'
import type { OwnedItem } from '@contract/points'
import { DAY, localTime, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { layeredPath } from './pictures'
import { items, ownedItems } from './tables'

export const FRAME = 1
export const HEADWEAR = 2

const ITEM_LIFETIME = 7 * DAY

/**
 * Matches an expired row too, which grantItem relies on to recognise a former owner.
 */
export const isOwned = (userCode: string, exchangeId: number) =>
  and(eq(ownedItems.userCode, userCode), eq(ownedItems.exchangeId, exchangeId))

/** Those that have not expired. */
export const itemsOf = (userCode: string, filter?: SQL) =>
  db
    .select({ item: items, owned: ownedItems })
    .from(ownedItems)
    .innerJoin(items, eq(items.exchangeId, ownedItems.exchangeId))
    .where(and(eq(ownedItems.userCode, userCode), gt(ownedItems.expiresAt, now()), filter))
    .orderBy(desc(ownedItems.expiresAt))
    .all()
    .map(({ item: { exchangeId, itemName, imageUrl, itemType }, owned }): OwnedItem => ({
      exchangeId,
      itemName,
      imageUrl,
      itemType,
      isCurrent: owned.isWorn,
      expireTime: localTime(owned.expiresAt),
    }))

/**
 * Sorting by type puts the frame (1) ahead of the headwear (2) in the list of layers for
 * avatarFrameOf.
 */
export const wornItemsOf = (userCode: string) =>
  itemsOf(userCode, eq(ownedItems.isWorn, true)).sort((a, b) => a.itemType - b.itemType)

/** One picture of all that the user wears; empty for nothing. */
export const avatarFrameOf = (userCode: string) => layeredPath(wornItemsOf(userCode).map(({ imageUrl }) => imageUrl))

/** An item that the user still has lasts longer. Yields whether it is the user's first of this item. */
export function grantItem(userCode: string, exchangeId: number) {
  const former = db.select().from(ownedItems).where(isOwned(userCode, exchangeId)).get()
  // With 3 days left, the item then lasts 10 days and stays on if worn; once expired, it starts
  // again with 7 days and is not worn.
  const kept = former && former.expiresAt > now() ? former : { expiresAt: now(), isWorn: false }
  const set = { expiresAt: kept.expiresAt + ITEM_LIFETIME, isWorn: kept.isWorn }
  db.insert(ownedItems)
    .values({ userCode, exchangeId, ...set })
    .onConflictDoUpdate({ target: [ownedItems.userCode, ownedItems.exchangeId], set })
    .run()
  // An expired row also counts as former ownership, so getting the item again yields false.
  return !former
}

/** Takes off the other item of its type. */
export function wear(userCode: string, { exchangeId, itemType }: Pick<OwnedItem, 'exchangeId' | 'itemType'>) {
  const ofType = db.select({ id: items.exchangeId }).from(items).where(eq(items.itemType, itemType))
  // One update puts on the chosen item and takes off the others of its type. The caller must have
  // checked ownership: for an item the user lacks, this would only take things off.
  db.update(ownedItems)
    .set({ isWorn: eq(ownedItems.exchangeId, exchangeId) })
    .where(and(eq(ownedItems.userCode, userCode), inArray(ownedItems.exchangeId, ofType)))
    .run()
}
