/*
 * Tests the meaning of tempo, dynamic and expression markings, using text alone. Most entries have
 * one correct letter; the two that ask which terms belong to a category take two, and their stems
 * end in 有.
 */
import type { Question } from '../question'

/**
 * In the ordering question the first and third options are the same four terms reversed, so 由慢到快
 * in the stem is what makes A right and C wrong. Abbreviations need care too: rit. and rall. both
 * slow down, giving AC, while cresc. concerns loudness. Levels do not rise steadily through the
 * list, whose last entry is level 2 after two of level 5.
 */
export const terms: Question[] = [
  { stem: '速度术语 Allegro 的意思是', options: ['慢板', '行板', '中板', '快板'], answer: 'D', level: 1, why: 'Allegro 原意是欢快，作速度术语时译为快板。' },
  { stem: '速度术语 Andante 的意思是', options: ['广板', '小快板', '急板', '行板'], answer: 'D', level: 1, why: 'Andante 来自意大利语“行走”。' },
  { stem: '力度记号 mf 表示', options: ['中弱', '弱', '中强', '很强'], answer: 'C', level: 1, why: 'mf 是 mezzo forte，意为中等的强。' },
  { stem: '术语 cresc. 表示', options: ['渐强', '渐弱', '渐快', '渐慢'], answer: 'A', level: 2, why: 'cresc. 是 crescendo 的缩写。' },
  { stem: '记号 D.C. 表示', options: ['从头反复', '从记号处反复', '到此结束', '自由延长'], answer: 'A', level: 2, why: 'D.C. 是 Da Capo，从头开始。' },
  { stem: '术语 a tempo 表示', options: ['恢复原速', '自由速度', '突然加快', '逐渐放慢'], answer: 'A', level: 2, why: '它写在速度变化之后，要求回到原来的速度。' },
  { stem: '下列速度术语由慢到快排列正确的是', options: ['Largo、Andante、Allegro、Presto', 'Andante、Largo、Presto、Allegro', 'Presto、Allegro、Andante、Largo', 'Largo、Allegro、Andante、Presto'], answer: 'A', level: 3, why: '依次为广板、行板、快板、急板。' },
  { stem: '下列术语中，表示渐慢的有', options: ['rit.', 'accel.', 'rall.', 'cresc.'], answer: 'AC', level: 3, why: 'rit. 是 ritardando，rall. 是 rallentando；accel. 是渐快。' },
  { stem: '表情术语 dolce 的意思是', options: ['庄严地', '柔和甜美地', '活泼地', '悲伤地'], answer: 'B', level: 3, why: 'dolce 在意大利语中是甜的意思。' },
  { stem: '表情术语 maestoso 的意思是', options: ['庄严地', '如歌地', '诙谐地', '轻快地'], answer: 'A', level: 4, why: '它要求宽广而有气度。' },
  { stem: '术语 con brio 的意思是', options: ['有表情地', '有活力地', '用弱音器', '用弓杆击弦'], answer: 'B', level: 4, why: '贝多芬《第五交响曲》第一乐章标为 Allegro con brio。' },
  { stem: '术语 morendo 的意思是', options: ['突然加强', '越来越激动', '逐渐消失', '稍快一些'], answer: 'C', level: 5, why: 'morendo 原意是死去，要求力度和速度都逐渐消失。' },
  { stem: '术语 sotto voce 的意思是', options: ['轻声地', '放声高歌', '用假声', '无伴奏'], answer: 'A', level: 5, why: '它原意是压低声音说话。' },
  { stem: '下列术语中，说明力度的有', options: ['forte', 'Adagio', 'piano', 'Vivace'], answer: 'AC', level: 2, why: 'Adagio 和 Vivace 说明速度。' },
]
