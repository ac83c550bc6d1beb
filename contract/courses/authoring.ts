import * as v from 'valibot'
import { data, endpoint } from '../endpoint'
import { cents, filledText, integer, optional, optionalText, text } from '../fields'

/** A lesson's id, and the keys under which its files are sent in chunks. */
export interface UploadPaths {
  assembleID: number
  filePathName: string
  filePathNameCover: string
  filePathNameCouseInfoCover: string
}

const label = optionalText(500, '标签过长')
const introduce = optionalText(1000)

const price = v.pipe(
  cents('价格格式不正确，最多保留两位小数'),
  v.minValue(1, '价格不能低于0.01元'),
  v.maxValue(99_999_999, '价格不能超过999999.99元'),
)

const numberList = v.pipe(
  text(8000),
  v.regex(/^\d+(,\d+)*$/),
  v.transform((numbers) => numbers.split(',').map(Number)),
)

/** What an author does. An upload shows nowhere until "/publishCourse" ends it as a draft. */
export default {
  /** Yields the course's id. With `id` it corrects a course whose upload has not ended. */
  'POST /AddCouseInfoVode': endpoint(
    {
      id: optional(integer()),
      bigcategoryID: optional(integer()),
      specialID: integer(),
      title: filledText(50, '请填写课程标题'),
      label,
      introduce: v.pipe(introduce, v.trim(), v.minLength(8, '请输入简介，不少于8个字')),
      /** 1 self-made, 0 a reprint from `couseFrom`. */
      isSelf: integer(0, 1),
      couseFrom: optionalText(200),
      isAssemble: integer(0, 1),
      isPublish: optional(integer(0, 1)),
    },
    data<number>(),
    { once: true },
  ),
  /** Begins a new lesson. */
  'POST /getFilePath': endpoint({ courseID: integer(), assembleInfoID: optional(integer(0, 0)) }, data<UploadPaths>()),
  /** A new lesson joins the end of its course, whichever `assembleNumber` is sent. */
  'POST /UpadateAssembleInfo': endpoint(
    {
      id: integer(),
      couseID: integer(),
      name: optionalText(),
      assembleNumber: optional(integer()),
      assembleName: filledText(50, '请填写课程标题'),
      label,
      introduce,
    },
    data(),
  ),
  /** `videoTime` counts only for a video that the back end could not measure. */
  'POST /updateVideoTime': endpoint(
    { assembleInfoID: integer(), videoTime: integer(0, 1_000_000), videoSize: optional(integer()) },
    data(),
  ),
  /** 1 submits the course for review, 0 makes it a draft. */
  'POST /publishCourse': endpoint({ courseID: integer(), isPublish: integer(0, 1) }, data()),
  /** `type` 1 deletes a draft, 2 one lesson. */
  'POST /deleteCouresOrAssemble': endpoint(
    { type: integer(1, 2), couseID: integer(), assembleID: optional(integer()) },
    data(),
  ),
  /** All lessons of one course, and the position of each. */
  'POST /UpadateAssembleInfoAssembleNumber': endpoint({ ids: numberList, assembleNumbers: numberList }, data()),
  'POST /api/CousePrice/add': endpoint(
    {
      couseID: integer(),
      totalPrice: price,
      discountPrice: price,
      isTrialAllowed: v.boolean(),
      trialType: integer(1, 2),
      trialValue: optionalText(50),
      remark: optionalText(200),
    },
    data<{ id: number }>(),
  ),
  'GET /api/CousePrice/delete/:id': endpoint({ id: integer() }, data()),
}
