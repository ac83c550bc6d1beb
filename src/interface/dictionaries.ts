import { $get, dataOf, sendRequest } from '@/utils/request'

/** The specialties of music, such as "声乐" and "钢琴": the `specialID` of exams, courses and creators. */
export const getSpecialties = () => dataOf($get('/systemInfo/GetSpecial', { BigCategoryID: 1 }))

export const getSubSpecialties = (specialID: number | string) =>
  dataOf(sendRequest({ url: '/systemInfo/GetSpecialInfo', query: { specialID } }))

export const getCertificationTypes = () =>
  dataOf(sendRequest({ url: '/systemInfo/GetCertificationType', query: { parentID: 0 }, data: { parentID: 0 } }))

/** The professions of school tests, each with its subjects. */
export const getProfessions = () => dataOf($get('/systemInfo/artSubjecInfo'))

export const getTestSubjects = (professionOneID: number | string) =>
  dataOf($get('/systemInfo/GetTestSubjectInfo', { professionOneID }))

export const getTestTypes = () => dataOf($get('/systemInfo/GetschoolTypeList', { systemType: 2 }))

export const ProfessionInfo = () => dataOf($get('/systemInfo/ProfessionInfo'))

export const GetTeacherTitleList = () => dataOf($get('/systemInfo/GetTeacherTitleList', { titleType: 1 }))

export const GetTeacherShipList = () => dataOf($get('/systemInfo/GetTeacherShipList', { shipType: 1 }))

/** Provinces (1), or the cities (2) or districts (3) of the region `code`. */
export const getAreaList = (type: 1 | 2 | 3, code: number | string = 0) =>
  dataOf($get('/systemInfo/getAreaList', { type, code }))

/** The addresses of the ready-made avatars. */
export const getIconList = () => dataOf($get('/systemInfo/GetIconList'))
