/*
 * Supplies the training tiles of the current plate, from the knowledge points of a chosen subject
 * for sight-singing and from the training info otherwise. The loader reads the subject when it
 * runs, so a choice is stored before the reload. The same reload is handed to the counts refresh.
 */
import { ref } from 'vue'
import { scaleTiles, singingTiles, type PointTile } from '@/common/questions/knowledgePointTiles'
import { isSightSinging } from '@/common/questions/plateStats'
import { currentPlate } from '@/interface/questions/currentPlate'
import { getKnowledgePoints, getTrainInfo } from '@/interface/questions/training'
import { useLoaded } from '@/mixins/loaded'
import { useCountsRefresh } from '@/mixins/questions/useCountsRefresh'

/** The sight-singing training subjects; `path` selects their knowledge points. */
export const singingSubjects = [
  { name: '调式音阶', path: '调式音阶和模唱-调式音阶', tilesOf: scaleTiles },
  { name: '模唱', path: '调式音阶和模唱-模唱', tilesOf: scaleTiles },
  { name: '视唱训练', path: '视唱训练', tilesOf: singingTiles },
]

async function loadSubjectTiles(): Promise<PointTile[] | undefined> {
  // A missing reply stays undefined instead of becoming an empty list.
  return (await getTrainInfo())?.map(({ knowledge_point_name: name, KnowledgePointID, ...point }) => ({
    ...point,
    name,
    id: String(KnowledgePointID),
    channels: [],
  }))
}

export function useTrainingTiles() {
  const plate = currentPlate()
  const isSinging = isSightSinging(plate)
  const subject = ref(singingSubjects[0]!)

  const {
    data: tiles,
    state,
    reload,
  } = useLoaded(async () => {
    // Both values are taken before the request, so the points are converted by the function of the
    // subject they were requested for.
    const { path, tilesOf } = subject.value
    if (!isSinging) return loadSubjectTiles()
    const points = await getKnowledgePoints(path, plate.sectionID)
    return points && tilesOf(points)
  })
  useCountsRefresh(reload)

  function chooseSubject(index: number) {
    // The index must lie within singingSubjects, as the assertion checks nothing at run time.
    subject.value = singingSubjects[index]!
    void reload()
  }

  return { isSinging, subject, tiles, state, reload, chooseSubject }
}
