/** The choice of each row; the empty text is a row without one. */
export type Choices<Value> = (Value | '')[]

export const isRepeat = <Value>(choices: Choices<Value>, row: number) =>
  choices[row] !== '' && choices.indexOf(choices[row]!) < row

export const hasRepeat = <Value>(choices: Choices<Value>) => choices.some((_choice, row) => isRepeat(choices, row))

export const isComplete = <Value>(choices: Choices<Value>) => !choices.includes('') && !hasRepeat(choices)

export const REQUIRED = '此处为必选项'
