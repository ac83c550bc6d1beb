/**
 * Lists the dictionary's categories with their icons and colours, and the suggested search words.
 */
export const categories = [
  { id: 'terms', name: '音乐术语', icon: 'i-tabler-vocabulary', tint: 'text-exam' },
  { id: 'instruments', name: '乐器', icon: 'i-tabler-piano', tint: 'text-accent' },
  { id: 'theory', name: '乐理', icon: 'i-tabler-clef-staff', tint: 'text-violet' },
  { id: 'composers', name: '音乐家', icon: 'i-tabler-feather', tint: 'text-gold' },
  { id: 'genres', name: '音乐流派', icon: 'i-tabler-vinyl', tint: 'text-success' },
]

const other = { id: '', name: '其他', icon: 'i-tabler-music', tint: 'text-mute' }

/**
 * An empty or unknown id gives the general entry, so callers get a name, an icon and a tint for it
 * too.
 */
export const categoryOf = (id: string) => categories.find((category) => category.id === id) ?? other

export const hotSearchTags = ['和弦进行', 'C大调音阶', '贝多芬', '小提琴', 'a小调', '爵士乐', '交响曲', '巴洛克']
