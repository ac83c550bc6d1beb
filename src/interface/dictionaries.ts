import { $get, listOf, sendRequest } from '@/utils/request'

/** The specialties of music, such as "声乐" and "钢琴": the `specialID` of exams, courses and creators. */
export const getSpecialties = () => listOf($get('/systemInfo/GetSpecial', { BigCategoryID: 1 }))

export const getSubSpecialties = (specialID: number | string) =>
  listOf(sendRequest({ url: '/systemInfo/GetSpecialInfo', query: { specialID } }))

export const getCertificationTypes = () =>
  listOf(sendRequest({ url: '/systemInfo/GetCertificationType', query: { parentID: 0 }, data: { parentID: 0 } }))

/** The professions of school tests, each with its subjects. */
export const getProfessions = () => listOf($get('/systemInfo/artSubjecInfo'))

export const getTestSubjects = (professionOneID: number | string) =>
  listOf($get('/systemInfo/GetTestSubjectInfo', { professionOneID }))

export const getTestTypes = () => listOf($get('/systemInfo/GetschoolTypeList', { systemType: 2 }))

export const ProfessionInfo = () => listOf($get('/systemInfo/ProfessionInfo'))

export const GetTeacherTitleList = () => listOf($get('/systemInfo/GetTeacherTitleList', { titleType: 1 }))

export const GetTeacherShipList = () => listOf($get('/systemInfo/GetTeacherShipList', { shipType: 1 }))

/** Provinces (1), or the cities (2) or districts (3) of the region `code`. */
export const getAreaList = (type: 1 | 2 | 3, code: number | string = 0) =>
  listOf($get('/systemInfo/getAreaList', { type, code }))

/** The addresses of the ready-made avatars. */
export const getIconList = () => listOf($get('/systemInfo/GetIconList'))
