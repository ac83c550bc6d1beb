/*
 * Fills the database with accepted demo teachers, their approved forms and, through seedHistory,
 * past activity. Profiles and teachers are matched by position, so the two lists must keep the
 * same order, with a teacher for each profile. The acceptance date lies SEEDED_DAYS back, on the
 * day for which seedHistory books the certification reward.
 */
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { otherTeachers, TEACHER } from '../account/demoAccounts'
import { certificationTypes, specialties } from '../profile/dictionaries'
import { seedProfiles } from '../profile/seedProfiles'
import { creativeFieldOf } from './applications'
import { SEEDED_DAYS, seedHistory } from './seedHistory'
import { ACCEPTED, applicationForms, creatorApplications } from './tables'

const teachers = [TEACHER, ...otherTeachers.map(({ userCode }) => userCode)]

/** In the order of `teachers`. */
const profiles: [specialID: number, title: string, rating: number, introduction: string][] = [
  [3, '钢琴高级教师', 4.9, '从教十二年，主讲钢琴演奏与即兴伴奏，擅长把难点拆成每天能完成的小练习。'],
  [1, '声乐副教授', 4.9, '女高音，长期担任艺考评委，相信好声音来自放松和正确的呼吸。'],
  [4, '小提琴演奏家', 4.8, '曾任交响乐团声部首席，注重基本功与音色的培养。'],
  [6, '视唱练耳讲师', 4.9, '带过十届艺考生，专攻乐理、视唱与练耳的提分方法。'],
  [5, '民乐演奏家', 4.8, '演奏古筝与二胡二十余年，讲技巧，也讲乐曲背后的故事。'],
  [2, '流行演唱导师', 4.7, '唱作人，教弹唱与混声，帮你找到自己的声音。'],
  [7, '作曲系教授', 4.8, '讲授和声、曲式与音乐史，善用名作片段解释理论。'],
]

function approvedForm({ userCode, specialID }: { userCode: string; specialID: number }, place: number) {
  // Each seeded teacher needs an entry in seedProfiles; without one the destructuring throws.
  const { sex, school, major, adress } = seedProfiles.find((profile) => profile.userCode === userCode)!
  // Alternates between the first two certification types: places 0, 2 and 4 get the first, 1 and 3
  // the second.
  const direction = certificationTypes[place % 2]!
  // The specialty must exist and have at least three branches, as the first and third are used
  // below.
  const { branches } = specialties.find(({ ID }) => ID === specialID)!
  const form = {
    name: '',
    idCardNub: '',
    idCardImg: { portrait: '', national: '' },
    sex,
    educationID: '硕士研究生',
    school,
    professionalName: major,
    street: '',
    adress,
    professionOneID: String(direction.id),
    professionOneName: direction.value,
    ProfessionalType: String(specialID),
    creativeContent: [branches[0]!, branches[2]!].map(({ id }) => creativeFieldOf(id)!),
    auxiliaryPicture: [],
    InvitationCode: '',
    wxNumber: '',
  }
  // Both columns get the same form, as they do after a real approval.
  return { userCode, state: ACCEPTED, submitted: form, approved: form }
}

export default function seed() {
  const rows = profiles.map(([specialID, title, rating, introduction], place) => ({
    userCode: teachers[place]!,
    state: ACCEPTED,
    acceptedAt: now() - SEEDED_DAYS * DAY,
    specialID,
    title,
    rating,
    introduction,
  }))
  db.insert(creatorApplications).values(rows).run()
  // map passes each row's index as the place, and approvedForm ignores the row's other columns.
  db.insert(applicationForms).values(rows.map(approvedForm)).run()
  seedHistory()
}
