/** The ids of the seeded exams that other seeds and tests refer to. */
export const DemoExam = {
  /** Runs for weeks. The demo student has not recorded yet; others wait for their marks. */
  running: 2100,
  coming: 2101,
  /** Scored in four categories. */
  scored: 2094,
  /** Scored with one total. */
  scoredSimply: 2088,
  /** The demo student's own room. */
  ofStudent: 2080,
}
