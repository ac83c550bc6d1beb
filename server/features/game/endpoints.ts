import contract from '@contract/game'
import { implement, ok } from '../../kernel/endpoint'
import { playerOf } from './players'

export default implement(contract, {
  'POST /gamePKController/getMyLevelInfo': ({ user }) => ok(playerOf(user.userCode)),
})
