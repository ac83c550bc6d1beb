/** The identity codes of students and teachers, as against the staff of a school. */
export const Identity = { student: '101', teacher: '1001' }
