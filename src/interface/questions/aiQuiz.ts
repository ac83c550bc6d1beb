import { dataOf, sendRequest } from '@/utils/request'

export interface QuizTopic {
  mainCategory: string
  subCategory: string
}

/** Each call returns a new question; the response has no fixed shape. */
export async function getGeneratedQuestion(
  { mainCategory, subCategory }: QuizTopic,
  isQuiet: boolean,
): Promise<unknown> {
  const question = await dataOf(
    sendRequest({ url: '/Getquestion', method: 'GET', data: { mainCategory, subCategory }, isQuiet }),
  )
  if (!question) throw new Error('题目加载失败')
  return question
}
