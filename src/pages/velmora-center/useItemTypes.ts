import { computed } from 'vue'
import { velmoraApi } from '@/interface/points'
import { useLoaded } from '@/mixins/loaded'
import { listOf } from '@/utils/request'

/** The options of a type filter; the id 0 stands for all types. */
export function useItemTypes() {
  const { data, reload } = useLoaded(() => listOf(velmoraApi.getExchangeItemTypes(), 'typeId', 'typeName'))
  void reload()
  return computed(() => [
    { id: 0, name: '全部' },
    ...(data.value ?? []).map(({ typeId, typeName }) => ({ id: typeId, name: typeName })),
  ])
}
