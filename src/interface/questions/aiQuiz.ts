import { $get, dataOf } from './untyped'

export interface QuizTopic {
  mainCategory: string
  subCategory: string
}

/** Each call returns a new question; the response has no fixed shape. */
export async function getGeneratedQuestion({ mainCategory, subCategory }: QuizTopic) {
  const question = await dataOf($get<unknown>('/Getquestion', { mainCategory, subCategory }))
  if (!question) throw new Error('题目加载失败')
  return question
}
