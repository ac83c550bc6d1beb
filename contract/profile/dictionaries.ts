/*
 * Declares lookup lists that a client reads by key, each endpoint pairing its request fields with
 * the shape of the answer. Parent keys such as `specialID` or `parentID` choose which list comes
 * back, while the endpoints with an empty field set take no key. Regions are walked level by
 * level: the `code` of one answer goes into the next request.
 */
import { data, endpoint, publicFile } from '../endpoint'
import { integer, oneOf, optional, optionalText, text } from '../fields'

export interface Specialty {
  ID: number
  value: string
  memo: string
}

interface Titled {
  id: number
  titleName: string
}

/**
 * Both levels arrive nested in one answer, so the second needs no further request.
 */
export interface Profession {
  oneLevelId: number
  oneLevelName: string
  twoLevelProfessions: { twoLevelId: number; twoLevelName: string }[]
}

interface Area {
  code: string
  name: string
}

/**
 * Both spellings of the category key are optional, so these fields alone also let a request
 * through that has neither.
 */
export default {
  /** The category's key is accepted in both spellings. */
  'GET /systemInfo/GetSpecial': endpoint(
    { BigCategoryID: optional(integer()), BigcategoryID: optional(integer()) },
    data<Specialty[]>(),
  ),
  'POST /systemInfo/GetSpecialInfo': endpoint({ specialID: integer() }, data<{ id: number; value: string }[]>()),
  'POST /systemInfo/GetCertificationType': endpoint(
    { parentID: integer() },
    data<{ id: number; value: string; isHide: '0' | '1' }[]>(),
  ),
  'GET /systemInfo/artSubjecInfo': endpoint({}, data<Profession[]>()),
  'GET /systemInfo/GetTestSubjectInfo': endpoint({ professionOneID: integer() }, data<Titled[]>()),
  'GET /systemInfo/GetschoolTypeList': endpoint({ systemType: integer() }, data<Titled[]>()),
  'GET /systemInfo/ProfessionInfo': endpoint({}, data<Titled[]>()),
  'GET /systemInfo/GetTeacherTitleList': endpoint({ titleType: integer() }, data<Titled[]>()),
  'GET /systemInfo/GetTeacherShipList': endpoint({ shipType: integer() }, data<Titled[]>()),
  /** `type` 1 lists the provinces, 2 the cities and 3 the districts of the region `code`. */
  'GET /systemInfo/getAreaList': endpoint({ type: oneOf('1', '2', '3'), code: optionalText(6) }, data<Area[]>()),
  'GET /systemInfo/GetIconList': endpoint({}, data<string[]>()),
  'GET /systemIcon/:name': publicFile({ name: text() }),
}
