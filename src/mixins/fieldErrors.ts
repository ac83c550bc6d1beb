import { computed, nextTick, reactive } from 'vue'
import { showFirstInvalidField } from '@/shell/invalidField'

/**
 * The messages of a form. `problems` yields one for each wrong field, in the order of the form; a field shows its
 * message from its first `check` on.
 */
export function useFieldErrors<Field extends string>(problems: () => Partial<Record<Field, string>>) {
  const checked = reactive(new Set<string>())
  const current = computed(problems)

  return {
    check: (field: Field) => void checked.add(field),
    errorOf: (field: Field) => (checked.has(field) ? current.value[field] : undefined),
    uncheckAll: () => checked.clear(),
    /** Yields the first message, and scrolls to its field. */
    checkAll() {
      for (const field of Object.keys(current.value)) checked.add(field)
      const first = Object.values<string | undefined>(current.value).find(Boolean)
      if (first) void nextTick(showFirstInvalidField)
      return first
    },
  }
}
