/*
 * Checks the shares with counts given as numbers and as strings, since both are made numbers
 * before they are summed.
 */
import { expect, it } from 'vitest'
import { wrongShares } from './wrongShares'

const shares = (...counts: (string | number)[]) =>
  wrongShares(
    counts.map((totalRecords, id) => ({ knowledge_point_name: '', knowledgePointID: id, totalRecords, path: '' })),
  )

it('computes the percentage per point; points beyond the ninth have no colour', () => {
  // 3 of 7 is 42.857 percent, which toFixed rounds to 42.86.
  expect(shares('3', 4).map(({ percentage }) => percentage)).toEqual(['42.86', '57.14'])
  // Without any mistakes the total is 0, and nothing is divided by it.
  expect(shares(0, '0').map(({ percentage }) => percentage)).toEqual(['0', '0'])
  expect(shares(...Array(11).fill(1)).filter(({ colour }) => !colour)).toHaveLength(2)
})
