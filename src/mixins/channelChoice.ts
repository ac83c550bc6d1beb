/*
 * Holds the state of a two-level picker: one category with one subcategory or, with `multiple`, a
 * list of such pairs. `readValue` fills it from the given value, `selectCategory` and `choose`
 * change it, and `completeChoice` turns it into the result. Single mode keeps only the two keys
 * and looks them up in the current lists, while multiple mode stores the objects themselves, so
 * pairs survive when another category's subcategories replace the list.
 */
import { computed, ref, shallowRef, watch } from 'vue'
import { showToast } from '@/shell/feedback'

export interface ChannelChoice<Category, Subcategory> {
  category: Category
  subcategory: Subcategory
}

interface ChannelLists<Category, Subcategory> {
  categories: Category[]
  /** The open category's subcategories; undefined while they load. */
  subcategories?: Subcategory[]
}

/**
 * `useChannelChoice` requires every field here except `subcategories`, so a component that leaves
 * some out must fill in defaults first.
 */
export interface ChannelOptions<Category, Subcategory> extends ChannelLists<Category, Subcategory> {
  /** The initial selection: both keys under their field names, or `selections` with `multiple`. */
  value?: { [key: string]: unknown; selections?: ChannelChoice<Category, Subcategory>[] }
  multiple?: boolean
  maxSelect?: number
  categoryKey?: string
  subcategoryKey?: string
}

export const field = (item: object | undefined, key: string) => (item as Record<string, unknown> | undefined)?.[key]

/** Tracks the selection by key, because the lists may load after the value is set. */
export function useChannelChoice<Category extends object, Subcategory extends object>(
  options: ChannelLists<Category, Subcategory> &
    Required<Omit<ChannelOptions<Category, Subcategory>, keyof ChannelLists<Category, Subcategory>>>,
) {
  type Choice = ChannelChoice<Category, Subcategory>

  const categoryId = (category?: Category) => field(category, options.categoryKey)
  const subcategoryId = (subcategory?: Subcategory) => field(subcategory, options.subcategoryKey)

  const openCategory = ref<unknown>()
  const chosenSubcategory = ref<unknown>()
  const selections = shallowRef<Choice[]>([])
  // Compared strictly and looked up again whenever the lists change; undefined until a category
  // with the open key is listed.
  const category = computed(() => options.categories.find((one) => categoryId(one) === openCategory.value))

  function readValue() {
    const { value, categoryKey, subcategoryKey, multiple } = options
    if (multiple) {
      // A value without `selections` leaves the present ones in place. The first pair decides
      // which category opens.
      selections.value = [...(value.selections ?? selections.value)]
      if (selections.value[0]) openCategory.value = categoryId(selections.value[0].category)
    } else if (Object.keys(value).length) {
      openCategory.value = value[categoryKey]
      chosenSubcategory.value = value[subcategoryKey]
    }
  }
  // Comparing the serialized value means that a new object with equal content does not overwrite
  // what the user has chosen meanwhile.
  watch(() => JSON.stringify(options.value), readValue, { immediate: true })

  /** Returns whether the open category changed. */
  function selectCategory(next: Category) {
    if (categoryId(next) === openCategory.value) return false
    openCategory.value = categoryId(next)
    // The old key could also exist under the new category and would then mark a subcategory the
    // user never picked.
    chosenSubcategory.value = undefined
    return true
  }

  /** Subcategory keys are unique only within their category. */
  const isSame = (one: Choice, subcategory: Subcategory) =>
    categoryId(one.category) === openCategory.value && subcategoryId(one.subcategory) === subcategoryId(subcategory)

  const isChosen = (subcategory: Subcategory) =>
    options.multiple
      ? selections.value.some((one) => isSame(one, subcategory))
      : subcategoryId(subcategory) === chosenSubcategory.value

  function choose(subcategory: Subcategory) {
    if (!options.multiple) {
      chosenSubcategory.value = subcategoryId(subcategory)
      return
    }
    // Works as a toggle: a shorter list means the pair was chosen, so it is removed, even at the
    // limit. Otherwise the limit is checked before adding: with `maxSelect` 2 and two pairs held,
    // a third only shows the toast.
    const others = selections.value.filter((one) => !isSame(one, subcategory))
    if (others.length < selections.value.length) selections.value = others
    else if (others.length >= options.maxSelect) showToast(`最多选择${options.maxSelect}项`)
    else if (category.value) selections.value = [...others, { category: category.value, subcategory }]
  }

  function singleChoice(): Choice[] {
    // While the subcategories load, nothing is found here, so the choice counts as incomplete even
    // though its key is already set.
    const subcategory = options.subcategories?.find((one) => subcategoryId(one) === chosenSubcategory.value)
    const isComplete = categoryId(category.value) && subcategoryId(subcategory)
    return isComplete ? [{ category: category.value!, subcategory: subcategory! }] : []
  }

  /** Returns the selection, or shows a toast if it is incomplete. */
  function completeChoice() {
    const choices = options.multiple ? selections.value : singleChoice()
    if (!choices[0]) showToast(options.multiple ? '请至少选择一项' : '请选择完整的选项')
    // The first pair's fields stand beside the full `selections`, so a single choice can be read
    // directly. An empty selection returns undefined.
    return choices[0] && { ...choices[0], selections: choices }
  }

  return {
    category,
    selections,
    categoryId,
    subcategoryId,
    readValue,
    selectCategory,
    isChosen,
    choose,
    completeChoice,
  }
}
