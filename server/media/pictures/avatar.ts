import { escaped } from '../../kernel/markup'

const grounds = ['#c92d3c', '#0055ff', '#f5a524', '#6c4af0', '#177a59']

/** The first sign of the name on a colour of the user's own. */
export function avatarPicture(userCode: string, nickname = '') {
  const digits = [...userCode].reduce((sum, sign) => sum + sign.charCodeAt(0), 0)
  const initial = escaped([...(nickname || '艺')][0]!)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><rect width="96" height="96" fill="${grounds[digits % grounds.length]}"/>
<text x="48" y="51" font-family="sans-serif" font-size="44" font-weight="600" fill="#fff" text-anchor="middle" dominant-baseline="middle">${initial}</text></svg>`
}
