import { $get, dataOf } from '@/utils/request'

export interface QuizTopic {
  mainCategory: string
  subCategory: string
}

/** Each call yields a new question, of whatever shape. */
export async function getGeneratedQuestion({ mainCategory, subCategory }: QuizTopic) {
  const question = await dataOf($get<unknown>('/Getquestion', { mainCategory, subCategory }))
  if (!question) throw new Error('题目加载失败')
  return question
}
