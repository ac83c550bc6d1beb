/*
 * Takes in a user's name, card number and two card photos, and returns the certificate on request.
 * A submission stores the photos under random names, keeps their addresses in the certificate and
 * sets the check to "0", which the account settings also report. The photos are then fetched by
 * address from the shared picture map.
 */
import { randomUUID } from 'node:crypto'
import { file, ok, open, refuse, text, type Endpoints, type Fields } from '../kernel/endpoint'
import { perUser, resettable } from '../kernel/state'
import { identityCard } from '../pictures/identityCard'

interface Certificate {
  name: string
  idCardNub: string
  idCardImg: { portrait: string; national: string }
}

const pictures = resettable(() => new Map<string, Buffer>())

/** Pictures of identity cards have addresses that nobody can guess. */
function keepPicture(base64: unknown) {
  const name = randomUUID()
  pictures.current.set(name, Buffer.from(text(base64), 'base64'))
  return `/certificatePicture/${name}`
}

const confirmedFromTheStart = ['101001']

/** "1" confirmed, "0" none or under review, "-1" refused. */
export const realNameCheck = perUser('realNameCheck', (userCode) =>
  confirmedFromTheStart.includes(userCode) ? '1' : '0',
)

/**
 * Undefined for a user who has submitted nothing, which the endpoint answers as null.
 */
const certificates = perUser<Certificate | undefined>('certificate', (userCode) =>
  confirmedFromTheStart.includes(userCode)
    ? {
        name: '林静',
        idCardNub: '420102198805120021',
        idCardImg: { portrait: '/identityCard/portrait', national: '/identityCard/national' },
      }
    : undefined,
)

export default {
  'POST /api/CertifiedController/getMyCertificateInfo': ({ user }) => ok(certificates.of(user.userCode) ?? null),
  'POST /api/CertifiedController/realNameAuthenticate': ({ fields, user }) => {
    const { portrait, national } = (fields.idcardImg ?? {}) as Fields
    // Checked before anything is stored, so a submission lacking one side leaves the earlier
    // certificate and check as they were.
    if (!portrait || !national) return refuse('请上传身份证照片', 202)
    certificates.set(user.userCode, {
      name: text(fields.name).trim(),
      idCardNub: text(fields.idCardNub).toUpperCase(),
      idCardImg: { portrait: keepPicture(portrait), national: keepPicture(national) },
    })
    // A new submission needs a new review, so even a confirmed user goes back to "0".
    realNameCheck.set(user.userCode, '0')
    return { ...ok(), message: '实名认证提交成功' }
  },
  'GET /certificatePicture/:name': open(({ params }) => {
    const picture = pictures.current.get(params.name!)
    return picture ? file('image/jpeg', picture) : refuse('图片不存在', 404)
  }),
  'GET /identityCard/:side': open(({ params }) => file('image/svg+xml', identityCard(params.side === 'portrait'))),
} satisfies Endpoints
