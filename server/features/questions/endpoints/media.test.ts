/*
 * Checks that the pictures named in the question and exercise records, and one of the sounds, are
 * served with the right content type, and that the notes of each question's sound stay within set
 * limits of length and pitch. The paths are collected from the records themselves, so new content
 * is covered without a change here.
 */
import { expect, it } from 'vitest'
import { testServer } from '../../../kernel/testServer'
import { perform } from '../../../media/notation/performance'
import { questions } from '../bank'
import { exerciseRecord, exercises } from '../exercises'
import { questionRecord } from '../records'

const { app } = await testServer()
const typeOf = async (path: string) => (await app.inject(`/${path}`)).headers['content-type']

it('serves every picture and sound that the records name', async () => {
  const records = questions.map((question) => questionRecord(question))
  const covers = records.map(({ coverPicture }) => coverPicture).filter(Boolean)
  const inOptions = records.flatMap(({ questionBankAnswerList }) =>
    questionBankAnswerList.flatMap(({ answerPath }) => /src="([^"]+)"/.exec(answerPath)?.[1] ?? []),
  )
  const ofExercises = exercises.map((exercise) => exerciseRecord(exercise).sheet_musicUrl)
  const pictures = [...covers.filter((path) => path.endsWith('.svg')), ...inOptions, ...ofExercises]
  // Guards against a list that has shrunk or is empty, with which the next check would prove
  // little.
  expect(pictures.length).toBeGreaterThan(200)
  expect(new Set(await Promise.all(pictures.map(typeOf)))).toEqual(new Set(['image/svg+xml']))

  const sounds = covers.filter((path) => path.endsWith('.mp3'))
  expect(await typeOf(sounds[0]!)).toBe('audio/wav')
  for (const { sound, longId } of questions) {
    if (!sound) continue
    const notes = perform(sound)
    const end = Math.max(...notes.map(({ start, duration }) => start + duration))
    // `Math.max` of no notes is -Infinity, so a sound without notes fails `end > 0`; pitches from
    // 36 to 96 pass.
    const isHeard = end > 0 && end < 12 && notes.every(({ midi }) => midi > 35 && midi < 97)
    expect(isHeard, longId).toBe(true)
  }
})
