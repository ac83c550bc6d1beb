/*
 * Extends the first page of recommended teachers with their role and the specialty from their
 * approved application.
 */
import type { TeacherSuggestion } from '@contract/profile'
import { accountOf } from '../../kernel/accounts'
import { recommendedTeachers } from '../courses/teachers'
import { applicationOf } from '../creator/applications'
import { specialties } from './dictionaries'

export const suggestTeachers = (viewer: string, size: number) =>
  recommendedTeachers(viewer, '', 1, size).list.map(({ userCode, name, relationStatus }): TeacherSuggestion => {
    // Teachers without an approved application stay in the list, with empty texts for their
    // profession, content and specialty.
    const approved = applicationOf(userCode)?.approved
    // The specialty's id is compared as a string. Relation statuses 0 and 1 both count as
    // following; any other gives 0.
    return {
      userCode,
      nickname: name,
      isSchoolAdmin: accountOf(userCode)!.identity,
      professionOneName: approved?.professionOneName ?? '',
      creativeContent: approved?.creativeContent ?? '',
      ProfessionalTypeName: specialties.find(({ ID }) => String(ID) === approved?.ProfessionalType)?.value ?? '',
      isFollow: ['0', '1'].includes(relationStatus) ? '1' : '0',
    }
  })
