import { $cheeseApi } from '@/utils/request'

export const getMyLevelInfo = (bigcategoryID: string, sectionID: string) =>
  $cheeseApi({ url: '/gamePKController/getMyLevelInfo', data: { bigcategoryID, sectionID } }, true)
