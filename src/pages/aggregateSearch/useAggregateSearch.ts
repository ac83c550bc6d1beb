/*
 * Holds the state of a search page and turns each choice into a request. Tab, category, music type
 * and filter changes all end in `handleSearch`, which gathers the current values into a new
 * request object and starts it. State must therefore be set before that call. A music type wanted
 * from outside is applied once the types are loaded.
 */
import { ref } from 'vue'
import type { SearchRequest } from '@/interface/search'
import { showToast } from '@/shell/feedback'
import type { SearchCategory } from '@contract/search'
import { useSearchResults } from './useSearchResults'
import { MUSIC, useVideoCategories } from './useVideoCategories'

export type SearchFilter = Pick<SearchRequest, 'sortType' | 'publishTimeRange'>

/** What is searched for, in which tab and with which options. Every change but typing starts a new search. */
export function useAggregateSearch(wantedMusicType?: number) {
  const searchKeyword = ref('')
  const showSearchResults = ref(false)
  const currentTab = ref<SearchCategory>('all')
  const videos = useVideoCategories()
  const results = useSearchResults()
  // Not reactive, since it is only read when a search starts. It outlasts a change of tab.
  let filter: SearchFilter = { sortType: 0, publishTimeRange: '不限' }

  function handleSearch() {
    showSearchResults.value = true
    const subCategory = videos.subCategory.value
    void results.start({ text: searchKeyword.value, category: currentTab.value, subCategory, ...filter })
  }

  function selectCategory(name?: string) {
    videos.selectCategory(name)
    handleSearch()
  }

  // Selecting no category resets art and music type, so the new tab starts unrestricted.
  function switchTab(tab: SearchCategory) {
    currentTab.value = tab
    selectCategory()
  }

  function selectMusicType(id: number) {
    // Set first, because `selectCategory` starts the search that reads it; choosing music leaves
    // the type untouched.
    videos.musicTypeId.value = id
    selectCategory(MUSIC)
  }

  function applyFilter(chosen: SearchFilter) {
    filter = chosen
    handleSearch()
  }

  function matchMusicType(id: number) {
    if (!videos.musicTypes.value.some((type) => type.id === id)) return showToast('暂无相对应的提示！')
    currentTab.value = 'video'
    // Id 0 is the default entry: it passes the check above and opens the video tab without a
    // category.
    if (id) selectMusicType(id)
    else selectCategory()
  }

  void videos.loadMusicTypes().then((hasLoaded) => {
    // A search begun while the types were loading takes precedence over the wanted type.
    if (hasLoaded && wantedMusicType !== undefined && !showSearchResults.value) matchMusicType(wantedMusicType)
  })

  return {
    searchKeyword,
    showSearchResults,
    currentTab,
    videos,
    results,
    handleSearch,
    switchTab,
    selectCategory,
    selectMusicType,
    applyFilter,
  }
}
