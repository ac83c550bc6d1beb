/*
 * Supplies drop-downs with options made from fetched lists. Each specific composable pairs a
 * request with a mapping to `value` and `label`, and `useOptions` keeps the result and hands out
 * `options` and `ensure`.
 */
import { computed } from 'vue'
import { getProfessions, getTestTypes } from '@/interface/dictionaries'
import { getSchoolTeachers } from '@/interface/school/members'
import { currentSchool } from '@/utils/session'
import { useLoaded } from '../loaded'

/** The options of a drop-down. `ensure` loads them unless they have arrived. */
export function useOptions<Item, Option>(
  load: () => Promise<Item[] | null | undefined>,
  toOption: (item: Item) => Option,
) {
  const { data, reload } = useLoaded(async () => (await load())?.map(toOption))
  // An empty list counts as arrived and isn't fetched again, whereas a null reply leaves `ensure`
  // free to ask once more. Until then `options` is an empty array.
  return { options: computed(() => data.value ?? []), ensure: () => data.value ?? reload() }
}

export const titledOption = ({ id, titleName }: { id: number; titleName: string }) => ({ value: id, label: titleName })

/**
 * Two levels: each profession carries its own `subjects`, an empty array if the reply leaves them
 * out.
 */
export const useProfessionOptions = () =>
  useOptions(getProfessions, ({ oneLevelId, oneLevelName, twoLevelProfessions = [] }) => ({
    value: oneLevelId,
    label: oneLevelName,
    subjects: twoLevelProfessions.map(({ twoLevelId, twoLevelName }) => ({ value: twoLevelId, label: twoLevelName })),
  }))

export const useTestTypeOptions = () => useOptions(getTestTypes, titledOption)

/**
 * The default school is read at the time of the call, so a later change of school doesn't reach
 * options already created. Values are strings here, unlike the IDs of `titledOption`.
 */
export const useTeacherOptions = (schoolID: number | string = currentSchool()?.schoolID ?? '') =>
  useOptions(
    () => getSchoolTeachers(schoolID),
    ({ userCode, teacherName }) => ({ value: String(userCode), label: teacherName }),
  )
