/*
 * Answers the app's requests for choice lists, regions and ready-made icons. The handlers keep no
 * state: they filter or reshape constant lists into the field names that each endpoint's contract
 * expects. A parent id that matches nothing gives an empty list, not a refusal.
 */
import { areaList } from '@vant/area-data'
import contract from '@contract/profile/dictionaries'
import { file, implement, notFound, ok } from '../../kernel/endpoint'
import { facePicture } from '../../media/pictures/face'
import { certificationTypes, professions, specialties, teacherKinds, teacherTitles, testTypes } from './dictionaries'

const MUSIC = 1

/** A region's code begins with the first digits of its parent's. */
const areaLevels = {
  1: { names: areaList.province_list, sharedDigits: 0 },
  2: { names: areaList.city_list, sharedDigits: 2 },
  3: { names: areaList.county_list, sharedDigits: 4 },
}

/**
 * The names face1 to face11; a name's place in this list later decides how its picture is drawn.
 */
const icons = Array.from({ length: 11 }, (_, place) => `face${place + 1}`)

export default implement(contract, {
  'GET /systemInfo/GetSpecial': ({ fields }) => {
    // The category may come under either spelling, and the first one wins. A request with neither
    // counts as music; any other category has no specialties.
    const isMusic = (fields.BigCategoryID ?? fields.BigcategoryID ?? MUSIC) === MUSIC
    // Branches are left out here; GetSpecialInfo yields them for one specialty.
    return ok(isMusic ? specialties.map(({ ID, value, memo }) => ({ ID, value, memo })) : [])
  },
  'POST /systemInfo/GetSpecialInfo': ({ fields }) =>
    ok(specialties.find(({ ID }) => ID === fields.specialID)?.branches ?? []),
  'POST /systemInfo/GetCertificationType': ({ fields }) => ok(fields.parentID ? [] : certificationTypes),
  'GET /systemInfo/artSubjecInfo': () => ok(professions),
  'GET /systemInfo/GetTestSubjectInfo': ({ fields }) => {
    const subjects = professions.find(({ oneLevelId }) => oneLevelId === fields.professionOneID)?.twoLevelProfessions
    return ok(subjects?.map(({ twoLevelId, twoLevelName }) => ({ id: twoLevelId, titleName: twoLevelName })) ?? [])
  },
  'GET /systemInfo/GetschoolTypeList': ({ fields }) => ok(fields.systemType === 2 ? testTypes : []),
  'GET /systemInfo/ProfessionInfo': () =>
    ok(professions.map(({ oneLevelId, oneLevelName }) => ({ id: oneLevelId, titleName: oneLevelName }))),
  'GET /systemInfo/GetTeacherTitleList': () => ok(teacherTitles),
  'GET /systemInfo/GetTeacherShipList': () => ok(teacherKinds),
  'GET /systemInfo/getAreaList': ({ fields }) => {
    const { names, sharedDigits } = areaLevels[fields.type]
    const areas = Object.entries(names).map(([code, name]) => ({ code, name }))
    // For cities, the code 420000 is cut to 42 and matches 420100; for counties, 420100 is cut to
    // 4201. Provinces share 0 digits, so both sides are empty strings and every province passes.
    return ok(areas.filter(({ code }) => code.slice(0, sharedDigits) === fields.code.slice(0, sharedDigits)))
  },
  'GET /systemInfo/GetIconList': () => ok(icons.map((name) => `/systemIcon/${name}`)),
  'GET /systemIcon/:name': ({ fields }) => {
    // Only a name from the list has a place, so no other text reaches the drawing.
    const place = icons.indexOf(fields.name)
    if (place < 0) notFound()
    // The place fixes both arguments, so a name keeps its picture settings: face1 gives female and
    // 20, face2 male and 21.
    return file('image/svg+xml', facePicture(place % 2 ? 'male' : 'female', place + 20))
  },
})
