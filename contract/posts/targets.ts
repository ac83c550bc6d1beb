export type WorkType = 'post' | 'course'

/** A post or a course, or with `commentId` one of its comments or replies. */
export interface Target {
  workType: WorkType
  workId: number
  commentId?: number
}

/** The codes by which requests tell targets apart. `listType` lists a work's comments, or a comment's replies. */
export const targetKinds = {
  post: { workType: 'post', isComment: false, likeType: 1, commentType: 1, reportType: 1, listType: '1' },
  postComment: { workType: 'post', isComment: true, likeType: 2, commentType: 1, reportType: 3, listType: '2' },
  course: { workType: 'course', isComment: false, likeType: 3, commentType: 2, reportType: 0, listType: '4' },
  courseComment: { workType: 'course', isComment: true, likeType: 4, commentType: 2, reportType: 2, listType: '5' },
} as const

export const kindOf = ({ workType, commentId }: Target) =>
  targetKinds[commentId ? (`${workType}Comment` as const) : workType]
