/*
 * Runs a delayed search over the dictionary and derives the displayed list from its results in two
 * steps: first the result category, then the number of pages. A change of results or category
 * returns to the first page.
 */
import { computed, ref, shallowRef } from 'vue'
import { useTimers } from '@/mixins/timers'
import type { TermEntry } from '@contract/music/terms'
import { terms } from '@contract/music/terms'
import { countByCategory, findEntries } from './termSearch'

const SEARCH_TIME = 800
const PAGE_SIZE = 10

/** Searches the dictionary with the input's value at the end of the search delay. */
export function useTermSearch(category = '') {
  const searchKeyword = ref('')
  const currentCategory = ref(category)
  const currentResultCategory = ref('')
  const isLoading = ref(false)
  // Shallow, as the array is replaced as a whole and its entries need no tracking.
  const results = shallowRef<TermEntry[]>([])
  const currentPage = ref(1)
  const { after } = useTimers()

  // Each text contains the empty keyword, so only the category filters here; an empty category
  // keeps all results.
  const filteredResults = computed(() => findEntries(results.value, '', currentResultCategory.value))

  return {
    searchKeyword,
    currentCategory,
    currentResultCategory,
    isLoading,
    results,
    filteredResults,
    resultCounts: computed(() => countByCategory(results.value)),
    paginatedResults: computed(() => filteredResults.value.slice(0, currentPage.value * PAGE_SIZE)),
    search() {
      isLoading.value = true
      after(SEARCH_TIME, () => {
        results.value = findEntries(terms, searchKeyword.value, currentCategory.value)
        // A category left from the previous search might have no results in the new one.
        currentResultCategory.value = ''
        currentPage.value = 1
        isLoading.value = false
      })
    },
    selectResultCategory(id: string) {
      currentResultCategory.value = id
      currentPage.value = 1
    },
    loadMoreResults() {
      // Pages accumulate: of 25 results, page 2 shows 20 and page 3 all of them.
      currentPage.value += 1
    },
  }
}
