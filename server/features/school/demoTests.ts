/*
 * Fills the database with a fixed set of demo exams: four tests, their eight rooms, the teachers'
 * duties, the examinees, and for some of these a video and scores. The exported ids let other code
 * name the rows. Constant tables feed seedTests, which inserts the tests first and then goes room
 * by room, deriving ids, names, tracks and scores from positions instead of chance. The times
 * count from startOfDay(), so the demo stays current whenever it is seeded.
 */
import { DAY, HOUR, startOfDay } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { seedVideos } from '../../media/seedVideos'
import { SCHOOL_TEACHER, SECOND_SCHOOL_TEACHER } from '../account/demoAccounts'
import { examineeScores, examineeVideos, roomExaminees, roomTeachers, schoolTests, testRooms } from './tables'

export const CONSERVATORY = 1
export const ACADEMY = 2

export const demoTests = { running: 1, finished: 2, upcoming: 3, ofAcademy: 4 }

/** An examinee's id is the room's id times 100, plus the place in the room from 1. */
export const demoRooms = {
  small: 1,
  large: 2,
  pickedTracks: 3,
  typedTracks: 4,
  twoTakes: 5,
  finished: 6,
  upcoming: 7,
  ofAcademy: 8,
}

const subjects = { singing: 101, instrument: 102, sightSinging: 104, basics: 201 }

const SURNAMES = [...'赵钱孙周吴郑冯陈褚卫蒋沈韩杨朱秦许何吕施']
const GIVEN_NAMES = '子涵 浩然 雨桐 宇轩 欣怡 俊杰 诗琪 明远 若曦 一鸣 思妍 嘉树 可馨 景行'.split(' ')

/**
 * Both lists, of 20 and 14 entries, advance by the same index, so a full name comes back only
 * after 140 steps. The rooms below take adjoining ranges from 0 to 68, hence no generated name
 * occurs twice. Index 20 gives 赵 again, but with 诗琪.
 */
const namesOf = (count: number, first: number) =>
  Array.from(
    { length: count },
    (_, index) => SURNAMES[(first + index) % SURNAMES.length]! + GIVEN_NAMES[(first + index) % GIVEN_NAMES.length],
  )

/** The given names alternate between girls' and boys'. */
const sexOf = (name: string) => (GIVEN_NAMES.indexOf(name.slice(1)) % 2 === 0 ? '女' : '男')

const songs = [
  ['我爱你中国', 'F调'],
  ['茉莉花', '降E调'],
  ['长江之歌', '降B调'],
  ['思乡', 'G调'],
] as const
const pieces = [
  ['练习曲 Op.299 No.5', 'C大调'],
  ['悲怆奏鸣曲', 'c小调'],
  ['渔舟唱晚', 'D调'],
  ['牧童短笛', 'C大调'],
] as const
const comments = ['音准稳定，乐句处理自然。', '节奏扎实，强弱对比可以更鲜明。', '表现力好，注意结尾的收束。']

function tracksOf(subjectId: number, index: number) {
  const repertoire = { [subjects.singing]: songs, [subjects.instrument]: pieces }[subjectId]
  // Sight-singing and basics have no repertoire, so their rows leave the track columns out.
  if (!repertoire) return {}
  // The second track is the next entry and wraps round: index 3 in a singing room gets 思乡 and then
  // 我爱你中国. The 4 must match the length of both repertoires.
  const [[track1, key1], [track2, key2]] = [repertoire[index % 4]!, repertoire[(index + 1) % 4]!]
  return { track1, key1, track2, key2 }
}

/** `recorded` and `scored` count examinees from the top of the list. */
const rooms = [
  {
    id: demoRooms.small,
    testId: demoTests.running,
    name: '琴房101',
    subjectId: subjects.instrument,
    names: ['张三', '李四', '王五'],
  },
  {
    id: demoRooms.large,
    testId: demoTests.running,
    name: '音乐厅',
    subjectId: subjects.instrument,
    names: namesOf(40, 0),
  },
  {
    id: demoRooms.pickedTracks,
    testId: demoTests.running,
    name: '声乐教室',
    subjectId: subjects.singing,
    names: namesOf(6, 40),
    recorded: 2,
  },
  {
    id: demoRooms.typedTracks,
    testId: demoTests.running,
    name: '视唱教室',
    subjectId: subjects.sightSinging,
    names: namesOf(4, 46),
  },
  {
    id: demoRooms.twoTakes,
    testId: demoTests.running,
    name: '排练厅',
    subjectId: subjects.instrument,
    names: namesOf(3, 50),
    takes: 2,
  },
  {
    id: demoRooms.finished,
    testId: demoTests.finished,
    name: '小剧场',
    subjectId: subjects.singing,
    names: namesOf(8, 53),
    recorded: 7,
    scored: 7,
  },
  {
    id: demoRooms.upcoming,
    testId: demoTests.upcoming,
    name: '琴房203',
    subjectId: subjects.instrument,
    names: namesOf(5, 61),
  },
  {
    id: demoRooms.ofAcademy,
    testId: demoTests.ofAcademy,
    name: '舞蹈房',
    subjectId: subjects.basics,
    names: namesOf(3, 66),
    recorded: 1,
  },
]

export function seedTests() {
  // Day 0 is today, and the hour counts from its start: at(-1, 8) is yesterday at 8.
  const at = (day: number, hour: number) => startOfDay() + day * DAY + hour * HOUR
  const onDay = (day: number) => ({ startsAt: at(day, 9), endsAt: at(day, 18) })
  const running = { startsAt: at(-1, 8), endsAt: at(90, 18) }
  const music = { schoolID: CONSERVATORY, professionId: 1 }
  const tests = [
    { ...music, id: demoTests.running, name: '音乐专业期末考试', typeId: 4, ...running, createdAt: at(-3, 10) },
    { ...music, id: demoTests.finished, name: '声乐期中考试', typeId: 3, ...onDay(-40), createdAt: at(-50, 15) },
    { ...music, id: demoTests.upcoming, name: '艺考模拟考试', typeId: 5, ...onDay(100), createdAt: at(-5, 14) },
    {
      id: demoTests.ofAcademy,
      schoolID: ACADEMY,
      professionId: 2,
      name: '舞蹈月考',
      typeId: 2,
      ...running,
      createdAt: at(-4, 9),
    },
  ]
  db.insert(schoolTests).values(tests).run()

  for (const { names, recorded = 0, scored = 0, ...room } of rooms) {
    // A room copies the times of its test, so its testId must be that of a test in the list above.
    const { schoolID, startsAt, endsAt } = tests.find(({ id }) => id === room.testId)!
    db.insert(testRooms)
      .values({ ...room, startsAt, endsAt })
      .run()
    const teachers = schoolID === CONSERVATORY ? [SCHOOL_TEACHER, SECOND_SCHOOL_TEACHER] : [SECOND_SCHOOL_TEACHER]
    for (const userCode of teachers)
      db.insert(roomTeachers)
        .values([
          { roomId: room.id, userCode, duty: 'invigilator' },
          { roomId: room.id, userCode, duty: 'judge' },
        ])
        .run()

    // Absence is set just where scoring has taken place: 小剧场 has 8 names and 7 recorded, so index
    // 7 is absent, while the four without a video in 声乐教室 are not. The names of the first room are
    // missing from GIVEN_NAMES, for which sexOf computes -1 and gives 男. Ids stay distinct while a
    // room has at most 100 names.
    const examinees = names.map((name, index) => ({
      ...tracksOf(room.subjectId, index),
      id: room.id * 100 + index + 1,
      roomId: room.id,
      num: index + 1,
      name,
      sex: sexOf(name),
      pickedTrack: index < recorded && room.subjectId === subjects.singing ? 1 : 0,
      isAbsent: scored > 0 && index >= recorded,
    }))
    db.insert(roomExaminees).values(examinees).run()

    for (const [index, { id: examineeId }] of examinees.slice(0, recorded).entries()) {
      const { address, seconds } = seedVideos[index % seedVideos.length]!
      db.insert(examineeVideos).values({ examineeId, take: 1, address, seconds }).run()
      // The remainder keeps scores between 78 and 95 and makes two judges differ: index 6 gives 78
      // + 42 % 18 = 84 at place 0 and 78 + 45 % 18 = 87 at place 1.
      const scores = teachers.map((judge, place) => ({
        examineeId,
        judge,
        score: 78 + ((index * 7 + place * 3) % 18),
        comment: comments[(index + place) % comments.length],
      }))
      if (index < scored) db.insert(examineeScores).values(scores).run()
    }
  }
}
