/**
 * Holds the fixed table of exam categories, their sections and the knowledge points of each
 * section. A section id says nothing without its category: '1' stands for 视唱, 美术, 舞蹈 and 书法 alike,
 * so a lookup needs both ids. English has the single section '2', not '1'. The points are plain
 * record keys, so their written order is the teaching order and a new point belongs at its place,
 * not at the end.
 */
export interface Section {
  id: string
  name: string
  /** Knowledge points in teaching order, each with the icon of its tile. */
  points: Record<string, string>
}

/** The subjects of the art exams. Section ids count within their category. */
export const categories: { id: string; name: string; code: string; sections: Section[] }[] = [
  {
    id: '1',
    name: '音乐类',
    code: 'TK',
    sections: [
      { id: '1', name: '视唱', points: {} },
      {
        id: '2',
        name: '练耳',
        points: {
          单音与音组: 'ear',
          音程听辨: 'arrows-vertical',
          和弦听辨: 'stack-2',
          调式与音阶听辨: 'stairs-up',
          节奏听辨: 'metronome',
          旋律听辨: 'wave-sine',
        },
      },
      {
        id: '3',
        name: '乐理',
        points: {
          音与记谱法: 'music',
          音值与节拍: 'clock',
          音程: 'arrows-vertical',
          和弦: 'stack-2',
          大小调与调号: 'hash',
          民族调式: 'flower',
          调式分析与移调: 'arrows-exchange',
          音乐术语与记号: 'notes',
        },
      },
    ],
  },
  { id: '2', name: '英语', code: 'YY', sections: [{ id: '2', name: '英语', points: { 词汇与语法: 'abc' } }] },
  { id: '3', name: '美术类', code: 'MS', sections: [{ id: '1', name: '美术', points: { 美术常识: 'palette' } }] },
  { id: '4', name: '舞蹈类', code: 'WD', sections: [{ id: '1', name: '舞蹈', points: { 舞蹈常识: 'shoe' } }] },
  { id: '5', name: '书法类', code: 'SF', sections: [{ id: '1', name: '书法', points: { 书法常识: 'brush' } }] },
]
