/*
 * Tests the duel's state machine in two ways. Seeded simulations in virtual time let phones play
 * at random, either two of them through the hub's real match or one against the robot referee, and
 * check what must hold in every run. A table then feeds chosen orders of events to `stepDuel` and
 * compares the state and the effects. The simulations share `world`, which holds the clock and the
 * counted results, so each has to create its timeline first, as that resets both.
 */
import { describe, expect, it, vi } from 'vitest'
import type { GameMessage } from '@contract/game/messages'
import { timeField, type PkProgress } from '@contract/game/referee'
import { createMatch } from '../../../server/features/game/match'
import { newDuel, resultFor, stepDuel, type Duel, type DuelEffect, type DuelEvent } from './duel'
import { createRobotReferee, drawRobotAnswer } from './robotReferee'

/**
 * Hoisted because the mock factories below are moved above the imports and read this object.
 */
const world = vi.hoisted(() => ({ time: 0, counted: [] as { userCode: string; isWin: boolean }[] }))
// The match takes its time from here, so its deadlines pass in virtual time and no test has to
// wait.
vi.mock('../../../server/kernel/clock', () => ({ SECOND: 1000, now: () => world.time }))
vi.mock('../../../server/features/game/players', () => ({
  playerOf: (userCode: string) => ({ userCode }),
  // Notes each counted result, to be compared later with what the phones believe.
  countFinishedDuel(userCode: string, { isWin }: { isWin: boolean }) {
    world.counted.push({ userCode, isWin })
    return { userCode }
  },
}))

const questionIds = [11, 12, 13]
const setupOf = (me: string, opponent: string, isRobot = false) => ({
  me,
  opponent,
  questionIds,
  isRobot,
  plate: { bigcategoryID: '1', sectionID: '3' },
})

/**
 * A linear congruential generator. `>>> 0` keeps the state an unsigned 32-bit number, so the
 * quotient is at least 0 and below 1. One seed gives one sequence, so a failing run can be
 * repeated from the seed in its message.
 */
function seededRandom(seed: number) {
  let state = Math.imul(seed, 2654435761) >>> 0
  return () => (state = (Math.imul(state, 1664525) + 1013904223) >>> 0) / 2 ** 32
}

/** Virtual time: what is due first runs first, and in the order of scheduling when due together. */
function createTimeline() {
  const queue: { at: number; run: () => void }[] = []
  world.time = 0
  world.counted = []
  const at = (time: number, run: () => void) =>
    queue.splice(queue.findLastIndex((entry) => entry.at <= time) + 1, 0, { at: time, run })
  return {
    at,
    after: (delay: number, run: () => void) => at(world.time + delay, run),
    runAll() {
      // Takes the head anew each round, since a job may add others. The time is set before the job
      // runs, so that `after` counts from that moment.
      for (let next = queue.shift(); next; next = queue.shift()) {
        world.time = next.at
        next.run()
      }
    },
  }
}

type Timeline = ReturnType<typeof createTimeline>

interface Referee {
  send: (message: GameMessage) => void
  upload: () => void
  /**
   * Only the robot needs to hear when a question is shown.
   */
  onQuestion?: (index: number) => void
}

/** A phone whose player taps at random, sometimes twice or never, and may leave at any time. */
function createPhone(duel: Duel, { after }: Timeline, random: () => number, referee: Referee) {
  const phone = { duel, endings: [] as string[], opened: [] as number[], uploads: 0, dispatch }

  function play(index: number) {
    phone.opened.push(index)
    referee.onQuestion?.(index)
    // Gives 0, 1 or 2 taps: 2.7 makes two somewhat rarer than none or one.
    for (let taps = Math.floor(random() * 2.7); taps; taps -= 1) {
      const tap = { type: 'chose', index, letter: 'A', isRight: random() < 0.5, fraction: random() / 10 } as const
      // The fourth power makes most taps early, while a few come after the 30 seconds of a
      // question.
      after(random() ** 4 * 32_000, () => dispatch(tap))
    }
  }

  function run(effect: DuelEffect) {
    if (effect.type === 'send') referee.send(effect.message)
    if (effect.type === 'schedule') after(effect.delay, () => dispatch(effect.event))
    if (effect.type === 'end') phone.endings.push(effect.ending)
    if (effect.type !== 'upload') return
    phone.uploads += 1
    referee.upload()
  }

  function dispatch(event: DuelEvent) {
    const before = phone.duel
    const [next, ...effects] = stepDuel(before, event)
    // Stored before the effects run, so that an event they cause at once starts from the new
    // state.
    phone.duel = next
    // Only the change to `open` starts play; ticks within an open question must not add taps.
    if (next.phase === 'open' && before.phase !== 'open') play(next.index)
    effects.forEach(run)
  }

  after(2000 + random() * 1000, () => dispatch({ type: 'entered' }))
  // One player in five leaves, between 3 and 63 seconds after the beginning.
  if (random() < 0.2) after(3000 + random() ** 2 * 60_000, () => dispatch({ type: 'left' }))
  return phone
}

/** Two phones and the hub's real match, on lines that lag and are cut. */
function playPeople(seed: number) {
  const random = seededRandom(seed)
  const timeline = createTimeline()
  const { at, after } = timeline
  // `seats` is assigned further down, so the match must not send anything while it is being
  // created.
  const match = createMatch('1-3', ['a', 'b'], questionIds, (to, message) => seats[to]!.deliver(message))

  let checkedDeadline: number | undefined
  // Each piece of work on the hub can move its next deadline, so all of it goes through here. A
  // changed deadline gets its own check, and an overdue one is checked now, as the timeline can't
  // go back. An unchanged one is not scheduled again, or the run might never end.
  function onHub(work: () => unknown) {
    work()
    const deadline = match.nextDeadline()
    if (deadline !== undefined && deadline !== checkedDeadline)
      at(Math.max(deadline, world.time), () => onHub(match.checkDeadlines))
    checkedDeadline = deadline
  }

  function createSeat(me: string, opponent: string) {
    // Each connection is a new object, so that it can be told from the one before it.
    let line: object | undefined = {}
    let unsentExit: GameMessage | undefined
    // Messages in one direction never overtake each other. One sent at 1000 with a lag of 2000
    // arrives at 3000; one sent at 1500 with a lag of 100 is held until 3000 too, and runs second.
    const direction = () => {
      let lastArrival = 0
      return (run: () => void) => {
        const sentOn = line
        lastArrival = Math.max(lastArrival, world.time + random() ** 3 * 2500)
        // What is still under way when the line is cut gets lost, even if a new line is up by
        // then.
        if (sentOn) at(lastArrival, () => line === sentOn && run())
      }
    }
    const [up, down] = [direction(), direction()]

    // Plays the hub's part of turning a message into calls on the match. Any message shows first
    // that its sender is present.
    function hear(message: GameMessage) {
      match.markPresent(me)
      const { publicProgress } = Object(message.info) as { publicProgress?: PkProgress[] }
      // The time of the latest question is in the last progress entry; without one, the full 30
      // seconds count.
      const seconds = Number(publicProgress?.at(-1)?.[timeField(me)] ?? 30)
      const answer = {
        player: me,
        questionIndex: Number(message.questionIndex),
        isRight: message[me] === true,
        seconds,
      }
      if (message.type === 6 || message.type === 15) match.answer(answer, message)
      if (message.type === 8) match.leave(me)
      if (message.type === 13) match.resume(me, undefined)
      if (message.type === 14) match.ready(me, message)
      if (message.type === 16) match.tellLoser()
    }

    function send(message: GameMessage) {
      // `up` drops this without a line, so a farewell is kept for the next connection.
      if (!line && message.type === 8) unsentExit = message
      up(() => onHub(() => hear(message)))
    }

    const upload = () =>
      after(random() * 2000, () => {
        // Checked when the upload is done, up to two seconds after it began, so the winner must
        // still be the same.
        expect(match.isWinner(me), `seed ${seed}: only the winner uploads`).toBe(true)
        phone.dispatch({ type: 'uploaded', result: resultFor(me, match.count()!) })
        send({ type: 16 })
      })

    function cut() {
      line = undefined
      onHub(() => match.markAbsent(me))
      after(3000 + random() ** 2 * 60_000, () => {
        line = {}
        // Either the kept farewell or the request to resume is the first message on the new line,
        // ahead of what the phone sends on `reconnected`.
        send(unsentExit ?? { type: 13 })
        phone.dispatch({ type: 'reconnected' })
      })
    }

    const phone = createPhone(newDuel(setupOf(me, opponent)), timeline, random, { send, upload })
    if (random() < 0.4) after(random() ** 2 * 60_000, cut)
    return { phone, deliver: (message: GameMessage) => down(() => phone.dispatch({ type: 'message', message })) }
  }

  const seats: Record<string, ReturnType<typeof createSeat>> = { a: createSeat('a', 'b'), b: createSeat('b', 'a') }
  // Does nothing but schedule the match's first deadline, which must run even if no message ever
  // arrives.
  onHub(() => undefined)
  timeline.runAll()
  return [seats.a!.phone, seats.b!.phone]
}

/**
 * Strictly rising, so no question opens twice; gaps are allowed, as a phone may miss one while its
 * line is cut.
 */
const isRising = (indexes: number[]) => indexes.every((index, place) => !place || index > indexes[place - 1]!)

describe('random orders of events', () => {
  it('end a match between people once on each side, with one upload at most and one result', () => {
    const seen = new Set<string>()
    for (let seed = 1; seed <= 3000; seed += 1) {
      const phones = playPeople(seed)
      // Undefined after a draw or a void match, where nothing is counted.
      const winner = world.counted.find(({ isWin }) => isWin)?.userCode
      const facts = {
        endings: phones.map(({ endings }) => endings.length),
        hasOneUploadAtMost: phones[0]!.uploads + phones[1]!.uploads <= 1,
        counted: world.counted.length,
        asksEachQuestionOnce: phones.every(({ opened }) => isRising(opened)),
        agreesWithHub: phones.every(({ duel: { me, ending }, uploads }) => {
          // A win needs the hub's agreement and one upload, and a fail needs the other player as
          // winner. A draw or void match needs no winner at all. `out` fits any result, as that
          // player didn't stay to see it.
          if (ending === 'win') return winner === me && uploads === 1
          return ending === 'out' || (ending === 'fail' ? winner && winner !== me : !winner)
        }),
      }
      expect(facts, `seed ${seed}`).toEqual({
        endings: [1, 1],
        hasOneUploadAtMost: true,
        counted: winner ? 2 : 0,
        asksEachQuestionOnce: true,
        agreesWithHub: true,
      })
      for (const { endings } of phones) seen.add(endings[0]!)
    }
    // All five endings have to occur over the seeds, or the checks above would pass without having
    // covered them.
    expect([...seen].sort()).toEqual(['draw', 'fail', 'out', 'void', 'win'])
  }, 60_000)

  it('end a match against a robot once, with exactly one upload', () => {
    for (let seed = 1; seed <= 1000; seed += 1) {
      const random = seededRandom(seed)
      const timeline = createTimeline()
      const setup = setupOf('a', 'robot', true)
      const robot = createRobotReferee(setup, {
        robot: { Difficulty1: 60, answerTimeMin: 1, answerTimeMax: 40 },
        // `phone` is declared below, so the robot may emit only after both have been created.
        emit: (message) => phone.dispatch({ type: 'message', message }),
        after: timeline.after,
        random,
      })
      const phone = createPhone(newDuel(setup), timeline, random, {
        send: robot.receive,
        onQuestion: robot.questionShown,
        // The result is read when the upload ends, not when it starts.
        upload: () => timeline.after(500, () => phone.dispatch({ type: 'uploaded', result: phone.duel.result! })),
      })
      timeline.runAll()
      expect([phone.endings.length, phone.uploads], `seed ${seed}`).toEqual([1, 1])
      // Unless the player left, each of the three questions was shown once and in order.
      if (phone.duel.ending !== 'out') expect(phone.opened).toEqual([0, 1, 2])
    }
  }, 60_000)
})

const from = (userCode: string, type: number, info?: object): DuelEvent => ({
  type: 'message',
  message: { type, userCode, info },
})

/** The decision of the last question in `winners`; "-" stands for nobody. */
function decision(winners: string): DuelEvent {
  // 'ab' gives question 11 to a and 12 to b, and the message then carries question index 1, the
  // last one decided.
  const publicProgress = [...winners].map((winner, index) => ({
    questionBankID: questionIds[index],
    winUserCode: winner === '-' ? undefined : winner,
  }))
  return from('', 11, { info: JSON.stringify({ publicProgress }), questionIndex: winners.length - 1 })
}

/**
 * The field named after the player holds whether the answer was right.
 */
const ownMiss = (index: number): DuelEvent => ({
  type: 'message',
  message: { type: 6, userCode: 'a', questionIndex: index, a: false },
})
const choice = (index: number, isRight: boolean): DuelEvent => ({
  type: 'chose',
  index,
  letter: 'C',
  isRight,
  fraction: 0,
})
const revealOver = (index: number): DuelEvent => ({ type: 'revealOver', index })
const ticks = (count: number, index: number) => Array<DuelEvent>(count).fill({ type: 'tick', index })
const loss = { loseInfo: { winInfo: { userCode: 'b' }, loseInfo: { userCode: 'a' } } }

// Each row has a name, the events, the fields expected in the final state and the types of effect
// in order. The duel is always a's against b, seen by a.
it.each<[string, DuelEvent[], Partial<Duel>, string[]]>([
  ['a stranger leaves or reports a result', [from('x', 8), from('x', 16, loss)], { phase: 'open' }, []],
  [
    'the winner leaves after the last question',
    [decision('bab'), from('b', 8), revealOver(2)],
    { phase: 'awaitingResult' },
    [],
  ],
  [
    'the winner leaves after the result',
    [decision('a'), from('b', 16, loss), from('b', 8)],
    { ending: 'fail' },
    ['end'],
  ],
  [
    'a decision arrives twice',
    [decision('a'), decision('a'), revealOver(0), revealOver(0), decision('a')],
    { phase: 'open', index: 1 },
    [],
  ],
  ['the former count-down runs on', [decision('a'), revealOver(0), ...ticks(40, 0)], { secondsLeft: 30 }, []],
  ['30 ticks pass', ticks(30, 0), { phase: 'open', secondsLeft: 0 }, []],
  ['31 ticks pass, and more', ticks(35, 0), { phase: 'answered' }, ['send']],
  ['nobody takes a question', [decision('---'), revealOver(2)], { ending: 'draw' }, ['end']],
  ['the opponent leaves before I took one', [decision('bb'), from('b', 8), from('b', 8)], { ending: 'void' }, ['end']],
  [
    'the opponent leaves after I took one',
    [decision('ab'), from('b', 8), from('b', 8)],
    { phase: 'uploading' },
    ['upload'],
  ],
  [
    'the upload fails and is retried',
    [decision('aa-'), revealOver(2), { type: 'uploadFailed' }, { type: 'uploadRetried' }, { type: 'uploadRetried' }],
    { phase: 'uploading' },
    ['upload', 'upload'],
  ],
  [
    'the hub restarts before the upload',
    [decision('aa-'), revealOver(2), { type: 'uploadFailed' }, from('', -3)],
    { ending: 'void' },
    ['upload', 'end'],
  ],
  [
    'the hub recalls a wrong answer from before a reload',
    [decision('a'), ownMiss(1), revealOver(0), choice(1, true)],
    { phase: 'answered', index: 1, chosen: { 1: '' } },
    [],
  ],
  [
    'the hub recalls it after another tap',
    [choice(0, true), ownMiss(0)],
    { phase: 'answered', chosen: { 0: '' } },
    ['send'],
  ],
  [
    'the hub repeats a wrong answer that the phone knows',
    [choice(0, false), ownMiss(0)],
    { phase: 'answered', chosen: { 0: 'C' } },
    ['send'],
  ],
])('when %s', (_name, events, state, expectedEffects) => {
  // The effects of the start are dropped here, so the rows list only those of their own events.
  let [duel] = stepDuel(newDuel(setupOf('a', 'b')), { type: 'startDue' })
  const effectTypes = events.flatMap((event) => {
    const [next, ...effects] = stepDuel(duel, event)
    duel = next
    // Scheduling is left out, as the rows send ticks and `revealOver` themselves.
    return effects.map(({ type }) => type).filter((type) => type !== 'schedule')
  })
  // Compares only the fields that a row names.
  expect(duel).toMatchObject(state)
  expect(effectTypes).toEqual(expectedEffects)
})

it('draws the answer of a robot from its rate and its times', () => {
  // Rates come as text or numbers. The third is above 100 and a fourth is missing; both must be
  // refused.
  const robot = { Difficulty1: '0', Difficulty2: '100', Difficulty3: 120, answerTimeMin: '2', answerTimeMax: '5' }
  // The lowest draw still misses at a rate of 0 and takes the shortest time; the highest is right
  // at 100 and takes the longest.
  expect(drawRobotAnswer(robot, 1, () => 0)).toEqual({ isRight: false, seconds: 2 })
  expect(drawRobotAnswer(robot, 2, () => 0.999)).toEqual({ isRight: true, seconds: 5 })
  for (const difficulty of [3, 4]) expect(() => drawRobotAnswer(robot, difficulty, Math.random)).toThrow('数值无效')
  // A longest time equal to the shortest is refused too.
  expect(() => drawRobotAnswer({ ...robot, answerTimeMax: 2 }, 1, Math.random)).toThrow('数值错误')
})
