interface Named {
  testStudentName: string
}

export const isNameTaken = (examinees: Named[], name: string) =>
  examinees.some(({ testStudentName }) => testStudentName.trim() === name.trim())

/** The names that occur again: one that occurs three times is listed twice. */
export const findDuplicateNames = (examinees: Named[]) =>
  examinees.map((examinee) => examinee.testStudentName).filter((name, index, names) => names.indexOf(name) < index)

/** Trims the names, and marks every repeat of a name and every row whose name the server refused. */
export function markDuplicateNames<Row extends Named>(examinees: Row[], refused: string[]) {
  const names = examinees.map(({ testStudentName }) => String(testStudentName).trim())
  return names.map((name, index) => ({
    ...examinees[index]!,
    testStudentName: name,
    duplicateName: names.indexOf(name) < index || refused.includes(name),
  }))
}
