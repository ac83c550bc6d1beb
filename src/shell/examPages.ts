import type { PageEntry } from './pageStack'

const EXAM_ROUTE = /^(page_question|page_examinationVideo|page_newExamination|page_VideoWarehouse|pages\/examination)\//

/** Practice and exams have blue buttons, with the overlays over them. Recorders keep the red of their record button. */
export const isExamPage = ({ route, settings }: PageEntry) => EXAM_ROUTE.test(route) && !settings.nativeRendered
