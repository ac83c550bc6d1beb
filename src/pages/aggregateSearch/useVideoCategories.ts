/*
 * Keeps the chosen art category and music type and merges them into the one value that a search
 * sends. The music types start with a default entry, and loading puts the fetched ones behind it.
 */
import { computed, ref } from 'vue'
import { getSpecialties } from '@/interface/dictionaries'

export const MUSIC = '音乐'

const ALL = '全部'
const ANY_MUSIC = { id: 0, name: '默认' }

export const videoCategories = [ALL, MUSIC, '美术', '舞蹈', '书法']

/** The art, and for music its type, that the video tab is limited to. */
export function useVideoCategories() {
  const category = ref(ALL)
  const musicTypeId = ref(ANY_MUSIC.id)
  const musicTypes = ref([ANY_MUSIC])

  // Music with type 3 gives 3, music with the default 0 gives undefined, and 舞蹈 gives its own
  // name.
  const subCategory = computed(() => {
    if (category.value === MUSIC) return musicTypeId.value || undefined
    return category.value === ALL ? undefined : category.value
  })

  function selectCategory(name = ALL) {
    category.value = name
    // Coming back to music later starts at the default type again.
    if (name !== MUSIC) musicTypeId.value = ANY_MUSIC.id
  }

  /** Resolves to its success. */
  async function loadMusicTypes() {
    try {
      const specialties = await getSpecialties()
      // On failure the list stays as it was, so the default remains selectable.
      if (!specialties) return false
      musicTypes.value = [ANY_MUSIC, ...specialties.map(({ ID, value }) => ({ id: Number(ID), name: value }))]
      return true
    } catch (error) {
      console.error('获取音乐分类失败:', error)
      return false
    }
  }

  return { category, musicTypeId, musicTypes, subCategory, selectCategory, loadMusicTypes }
}
