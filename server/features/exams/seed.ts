import { DAY, HOUR, localTime, startOfDay } from '../../kernel/clock'
import { TEACHER } from '../account/demoAccounts'
import { addExam } from './participation'

export default function seed() {
  const timeAt = (hour: number) => localTime(startOfDay() + 3 * DAY + hour * HOUR).slice(0, 16)
  addExam(TEACHER, {
    id: 3101,
    examinationName: '艺考模拟 · 视唱练耳',
    startTime: timeAt(9.5),
    endTime: timeAt(11.5),
    roomCode: '202612291',
    isCertifiedType: '2',
  })
}
