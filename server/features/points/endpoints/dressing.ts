/*
 * Serves the shop for avatar decorations and the user's own wardrobe. Shop requests read listed
 * items through offers and offerOf; wardrobe requests go through ownItem or itemsOf, which leave
 * out expired items. An exchange ties the two together: it takes points through the ledger, grants
 * the item and then adjusts the stock.
 */
import { and, eq, gt, gte, type SQL } from 'drizzle-orm'
import { dressingContract } from '@contract/points'
import { startOfDay } from '../../../kernel/clock'
import { countRows, db } from '../../../kernel/database'
import { file, implement, notFound, ok, refuse } from '../../../kernel/endpoint'
import { FRAME, grantItem, HEADWEAR, isOwned, itemsOf, wear, wornItemsOf } from '../dressing'
import { addPoints } from '../ledger'
import { drawPicture } from '../pictures'
import { items, ledger, ownedItems } from '../tables'

/**
 * Written as the ledger entry's source and searched for by exchangesToday, so both uses must share
 * this text.
 */
const EXCHANGE = '兑换装扮'
const EXCHANGES_PER_DAY = 10
/**
 * Items are sorted by id, so the banners are the highest ids in stock, highest first: from ids 1
 * to 12 they are 12, 11 and 10.
 */
const BANNER_COUNT = 3

/**
 * A type of 0 or none gives no condition, and so items of both types.
 */
const isOfType = (itemType?: number) => (itemType ? eq(items.itemType, itemType) : undefined)

const offers = (filter?: SQL) =>
  db
    .select()
    .from(items)
    .where(and(eq(items.isListed, true), filter))
    .orderBy(items.exchangeId)
    .all()

const offerOf = (exchangeId: number) => offers(eq(items.exchangeId, exchangeId))[0] ?? refuse('商品不存在', 202)

const ownItem = (userCode: string, exchangeId: number) =>
  itemsOf(userCode, eq(items.exchangeId, exchangeId))[0] ?? refuse('您还没有该装扮，或它已过期', 202)

/**
 * Counts today's ledger entries instead of keeping a counter, so the limit starts afresh at
 * midnight. With 9 entries a tenth exchange passes; with 10 the next is refused.
 */
const exchangesToday = (userCode: string) =>
  countRows(
    ledger,
    and(eq(ledger.userCode, userCode), eq(ledger.source, EXCHANGE), gte(ledger.createdAt, startOfDay())),
  )

export default implement(dressingContract, {
  'GET /api/VelMora/GetExchangeItemTypes': () =>
    ok([
      { typeId: FRAME, typeName: '头像框' },
      { typeId: HEADWEAR, typeName: '头饰' },
    ]),
  'GET /api/VelMora/BrowseExchangeItems': ({ fields }) => ok(offers(isOfType(fields.itemType))),
  'GET /api/VelMora/GetExchangeItemDetail': ({ fields }) => ok(offerOf(fields.exchangeId)),
  'POST /api/VelMora/ExchangeItem': ({ fields: { exchangeId }, user: { userCode } }) => {
    const { stock, exchangedCount, velMoraCost, itemName } = offerOf(exchangeId)
    if (stock <= 0) refuse('商品已售罄', 202)
    if (exchangesToday(userCode) >= EXCHANGES_PER_DAY) refuse('今日兑换次数已用完，明天再来吧', 202)
    // Refuses when the balance is too low, so payment has to come before the item is granted and
    // the stock reduced.
    addPoints(userCode, -velMoraCost, EXCHANGE, itemName)
    const isNewOwner = grantItem(userCode, exchangeId)
    // exchangedCount counts owners, not exchanges: from stock 5 and count 2, a new owner leaves 4
    // and 3, a returning one 4 and 2.
    db.update(items)
      .set({ stock: stock - 1, exchangedCount: exchangedCount + Number(isNewOwner) })
      .where(eq(items.exchangeId, exchangeId))
      .run()
    return ok(undefined, '兑换成功')
  },
  'GET /api/Dressing/GetItemsByTime': () => ok(offers(gt(items.stock, 0)).slice(-BANNER_COUNT).reverse()),
  'GET /api/Dressing/MyItems': ({ fields, user }) => ok(itemsOf(user.userCode, isOfType(fields.itemType))),
  'POST /api/Dressing/SetCurrentItem': ({ fields, user: { userCode } }) => {
    // ownItem refuses an item that is missing or expired, and supplies the type that wear needs.
    wear(userCode, ownItem(userCode, fields.exchangeId))
    return ok()
  },
  'POST /api/Dressing/RemoveCurrentItem': ({ fields: { exchangeId }, user: { userCode } }) => {
    // Called for its refusal alone; without it, removing an item the user lacks would report
    // success.
    ownItem(userCode, exchangeId)
    db.update(ownedItems).set({ isWorn: false }).where(isOwned(userCode, exchangeId)).run()
    return ok()
  },
  'GET /api/Dressing/CurrentDressing': ({ user }) => ok(wornItemsOf(user.userCode)),
  'GET /api/Dressing/GetDressingImage': ({ fields }) => ok({ imageUrl: offerOf(fields.exchangeId).imageUrl }),
  'GET /static/points/:name': ({ fields }) => file('image/svg+xml', drawPicture(fields.name) ?? notFound()),
})
