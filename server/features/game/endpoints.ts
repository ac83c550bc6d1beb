/*
 * Answers the game's requests for levels, robots, results, past battles, rankings and sounds.
 * Results of matches are handed to the matches and robots modules, whose return value is sent
 * back. Battles and rankings come in pages, with a total counted under the same condition as the
 * rows.
 */
import { and, count, desc, eq } from 'drizzle-orm'
import contract from '@contract/game'
import { localTime } from '../../kernel/clock'
import { countRows, db } from '../../kernel/database'
import { file, implement, notFound, offsetOf, ok } from '../../kernel/endpoint'
import { accounts } from '../../kernel/tables'
import { iconOf } from '../avatar/avatars'
import { countWonMatch } from './matches'
import { plateOf } from './plates'
import { playerOf } from './players'
import { countRobotMatch, robotOptionFor } from './robots'
import { gameSounds } from './sounds'
import { gameBattles, gameLevels } from './tables'

export default implement(contract, {
  'POST /gamePKController/getMyLevelInfo': ({ fields, user }) => ok(playerOf(user.userCode, plateOf(fields))),

  'POST /gamePKController/getRobot': ({ fields, user }) =>
    ok(robotOptionFor(playerOf(user.userCode, plateOf(fields)).myLevel)),

  'POST /gamePKController/UploadQuizRecords': ({ fields, user }) =>
    ok(countWonMatch(user.userCode, fields.doQuestionTimeLong)),

  'POST /gamePKController/UploadRobotQuizRecords': ({ fields, user }) =>
    ok(countRobotMatch(user.userCode, fields.robotUserCode, fields.isWin === '1', fields.doQuestionTimeLong)),

  'POST /gamePKController/getMyVSInfo': ({ fields, user }) => {
    // Used for both the page and the count, so that totalRows fits the list.
    const isMine = and(eq(gameBattles.userCode, user.userCode), eq(gameBattles.plate, plateOf(fields)))
    const rows = db
      .select()
      .from(gameBattles)
      .where(isMine)
      .orderBy(desc(gameBattles.ID))
      .limit(fields.size)
      .offset(offsetOf(fields.page, fields.size))
      .all()
    // The three named fields are taken out so that the spread doesn't send them; the creation time
    // goes out formatted, as creatTime.
    return ok({
      list: rows.map(({ userCode: _user, plate: _plate, createdAt, ...row }) => ({
        ...row,
        creatTime: localTime(createdAt),
      })),
      totalRows: countRows(gameBattles, isMine),
    })
  },

  'POST /gamePKController/getRankInfo': ({ fields }) => {
    const { userCode, myLevel, myScore, winNub } = gameLevels
    // It can hold the filters as well as the link between the tables, since an inner join drops
    // rows that fail any part of it.
    const isRanked = and(
      eq(accounts.userCode, userCode),
      eq(accounts.cancelled, false),
      eq(gameLevels.plate, plateOf(fields)),
    )
    // Equal scores are ordered by wins and then by user code, which leaves no ties within a plate
    // that could shift between pages.
    const rows = db
      .select({ userCode, myLevel, myScore, nickname: accounts.nickname })
      .from(gameLevels)
      .innerJoin(accounts, isRanked)
      .orderBy(desc(myScore), desc(winNub), userCode)
      .limit(fields.size)
      .offset(offsetOf(fields.page, fields.size))
      .all()
    // A count without grouping yields one row even if nobody is ranked, hence the exclamation mark
    // after get().
    return ok({
      list: rows.map((row) => ({ ...row, ID: row.userCode, icon: iconOf(row.userCode) })),
      totalRows: db.select({ total: count() }).from(gameLevels).innerJoin(accounts, isRanked).get()!.total,
    })
  },

  'GET /static/game/audio/:folder/:name': ({ fields: { folder, name } }) =>
    file('audio/wav', gameSounds.get(`${folder}/${name}`)?.() ?? notFound()),
})
