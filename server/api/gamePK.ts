/*
 * Answers with the signed-in user's player record for the game.
 */
import { playerOf } from '../game/players'
import { ok, type Endpoints } from '../kernel/endpoint'

export default {
  'POST /gamePKController/getMyLevelInfo': ({ user }) => ok(playerOf(user.userCode)),
} satisfies Endpoints
