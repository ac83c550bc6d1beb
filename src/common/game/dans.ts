/**
 * Lists the dans in rising order and finds one by its level. The level is the place in the list
 * plus one, so moving an entry changes its level. `danOf('3')` reads index 2, while 0, 11 or
 * undefined hit no entry and fall back to the first.
 */
const [pink, blue, yellow, green] = ['#e748fb', '#75bdfe', '#fcd16b', '#4de655']

export const dans = [
  { name: '艺术学徒', color: pink, icon: 'i-tabler-seedling' },
  { name: '素描家', color: blue, icon: 'i-tabler-pencil' },
  { name: '韵律匠人', color: yellow, icon: 'i-tabler-metronome' },
  { name: '旋律诗人', color: green, icon: 'i-tabler-music' },
  { name: '和声雕塑师', color: blue, icon: 'i-tabler-piano' },
  { name: '色彩调色师', color: yellow, icon: 'i-tabler-palette' },
  { name: '情感画家', color: pink, icon: 'i-tabler-brush' },
  { name: '风景建筑师', color: green, icon: 'i-tabler-building-arch' },
  { name: '思想雕塑家', color: blue, icon: 'i-tabler-bulb' },
  { name: '最强艺术大师', color: yellow, icon: 'i-tabler-crown' },
].map((dan, place) => ({ ...dan, level: place + 1 }))

/** Anything but 1 to 10 counts as the first dan. */
export const danOf = (level: string | number | undefined) => dans[Number(level) - 1] ?? dans[0]!
