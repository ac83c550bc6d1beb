import * as v from 'valibot'
import { optionalText } from '../fields'

const idOr = (standard: string) =>
  v.pipe(
    optionalText(16),
    v.transform((id) => id || standard),
  )

/** The subject that a request is about; without one it is music theory. */
export const plate = { bigCategoryID: idOr('1'), sectionID: idOr('3') }

/** Without a knowledge point, the whole plate. */
export const pointFilter = { ...plate, knowledgePointID: optionalText(16) }

/** `todayError` "1" leaves today's mistakes only. */
export const mistakeFilter = { ...pointFilter, todayError: optionalText(8) }
