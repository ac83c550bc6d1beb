import { eq } from 'drizzle-orm'
import contract from '@contract/avatar'
import { accountOf } from '../../kernel/accounts'
import { db } from '../../kernel/database'
import { file, implement, ok } from '../../kernel/endpoint'
import { defineTestSetter } from '../../kernel/testControls'
import { avatarPicture } from '../../media/pictures/avatar'
import { avatarFrames } from './tables'

defineTestSetter('avatarFrame', (userCode, imageUrl: string) =>
  db
    .insert(avatarFrames)
    .values({ userCode, imageUrl })
    .onConflictDoUpdate({ target: avatarFrames.userCode, set: { imageUrl } })
    .run(),
)

export default implement(contract, {
  'GET /userFile/:userCode/icon/icon.png': ({ fields: { userCode } }) =>
    file('image/svg+xml', avatarPicture(userCode, accountOf(userCode)?.nickname)),
  'GET /api/Dressing/GetUserAvatarFrame': ({ fields }) => {
    const frame = db.select().from(avatarFrames).where(eq(avatarFrames.userCode, fields.userCode)).get()
    return { ...ok(), imageUrl: frame?.imageUrl ?? '' }
  },
})
