/*
 * Prints what the operator needs after the start: the addresses, a QR code for phones, the demo
 * accounts and up to two warnings. The first of the urls goes into the QR code and decides the
 * warning about encryption, so the list must not be empty.
 */
import { renderUnicodeCompact } from 'uqr'
import { demoAccounts, publishedPassword } from '../features/account/demoAccounts'
import { isPassword } from '../features/account/passwords'
import { accountOf } from '../kernel/accounts'

interface Welcome {
  urls: string[]
  /** Other machines can reach the server. */
  isExposed: boolean
  forPhones: boolean
}

/** Asks the database: SEED_PASSWORD changes nothing in one that was filled before. */
async function isPublishedPasswordInUse() {
  // Accounts with the same hash are checked once. A missing account gives undefined, which is
  // passed over below and never equals true.
  const hashes = new Set(demoAccounts.map(({ userCode }) => accountOf(userCode)?.passwordHash))
  const matches = await Promise.all([...hashes].map((hash) => hash && isPassword(publishedPassword, hash)))
  return matches.includes(true)
}

export async function printWelcome({ urls, isExposed, forPhones }: Welcome) {
  console.log(`\nTolvar艺术  ${urls.join('  ')}\n`)
  if (forPhones) console.log(`${renderUnicodeCompact(urls[0]!, { border: 2 })}\n用同一网络里的手机扫码打开。\n`)

  const isPublished = await isPublishedPasswordInUse()
  console.log(isPublished ? `演示账号（密码 ${publishedPassword}）：` : '演示账号：')
  for (const { userCode, phoneNumber, nickname } of demoAccounts)
    console.log(`  ${userCode}  ${phoneNumber || '微信登录'}\t${nickname}`)

  if (isExposed && isPublished)
    console.warn(
      '\n警告：演示账号仍在使用公开的密码，网络里的任何人都能登录。请设置 SEED_PASSWORD 并用 --fresh 重新开始。',
    )
  if (isExposed && urls[0]!.startsWith('http:'))
    console.warn('\n警告：连接没有加密，手机也无法使用相机和麦克风。请加上 --lan 使用 HTTPS。')
}
