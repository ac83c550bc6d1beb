/*
 * Asks about the five-note modes, their degree names and the extra notes of the seven-note scales.
 * The scale questions share one stem and differ in score and options, so those fields must be
 * edited together.
 */
import type { Question } from '../question'

/**
 * To name a mode, find the only major third in the scale; its lower note is 宫, and the first note
 * is then placed against it. In d4 f4 g4 a4 c5 d5 that third is F–A, so F is 宫 and D, a minor
 * third below, is 羽, answer A.
 */
export const pentatonic: Question[] = [
  { stem: '五声调式的五个音依次叫作', options: ['宫、商、角、徵、羽', '宫、角、商、羽、徵', '商、宫、徵、角、羽', '宫、徵、商、羽、角'], answer: 'A', level: 1, why: '它们相当于首调唱名的 do、re、mi、sol、la。' },
  { stem: '宫音与角音之间是', options: ['大二度', '小三度', '大三度', '纯四度'], answer: 'C', level: 1, why: '五声音阶中只有宫与角构成大三度，可以由它找到宫音。' },
  { stem: 'D 商调式的宫音是', options: ['C 音', 'F 音', 'G 音', 'A 音'], answer: 'A', level: 2, why: '商音在宫音上方大二度。' },
  { stem: '谱例的音阶是', options: ['E 宫调式', 'E 商调式', 'E 角调式', 'E 羽调式'], answer: 'C', level: 2, score: { notes: 'e4 g4 a4 c5 d5 e5' }, why: 'C–E 是唯一的大三度，C 为宫，E 为角。' },
  { stem: '谱例的音阶是', options: ['D 羽调式', 'D 商调式', 'D 角调式', 'D 徵调式'], answer: 'A', level: 3, score: { notes: 'd4 f4 g4 a4 c5 d5' }, why: 'F–A 是大三度，F 为宫，D 在宫音下方小三度，是羽。' },
  { stem: '以 F 为宫的同宫系统中，徵调式的主音是', options: ['G 音', 'A 音', 'C 音', 'D 音'], answer: 'C', level: 3, why: '徵音在宫音上方纯五度。' },
  { stem: '五声音阶中没有下列哪一组音程？', options: ['大二度和小三度', '小二度和增四度', '大三度和纯五度', '小三度和纯四度'], answer: 'B', level: 3, why: '五声音阶没有半音，也没有三全音，所以色彩平和。' },
  { stem: '清乐音阶在五声之外加入的偏音有', options: ['清角', '变徵', '变宫', '闰'], answer: 'AC', level: 4, why: '清乐加清角和变宫，雅乐加变徵和变宫，燕乐加清角和闰。' },
  { stem: '七声雅乐音阶在五声之外加入', options: ['清角和变宫', '变徵和闰', '清角和闰', '变徵和变宫'], answer: 'D', level: 4, why: '雅乐音阶的第四级是变徵，比清角高半音。' },
  { stem: '谱例的音阶是', options: ['A 宫调式', 'A 徵调式', 'A 商调式', 'A 羽调式'], answer: 'B', level: 4, score: { notes: 'a4 b4 d5 e5 f#5 a5', key: 2 }, why: 'D–♯F 是大三度，D 为宫，A 在它上方纯五度，是徵。' },
  { stem: '江苏民歌《茉莉花》的调式是', options: ['宫调式', '商调式', '角调式', '徵调式'], answer: 'D', level: 5, why: '乐曲结束在徵音上。' },
  { stem: '以 C 为宫的五声音阶包含下列哪些音？', options: ['D 音', 'F 音', 'G 音', 'B 音'], answer: 'AC', level: 2, why: '它由 C、D、E、G、A 组成。' },
]
