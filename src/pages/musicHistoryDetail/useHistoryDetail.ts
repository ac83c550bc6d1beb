/*
 * Fetches a record and its text file as soon as the composable is called, and exposes the outcome
 * as refs. The returned loadDetailData runs the same load again, for instance as a retry. A failed
 * record fetch ends in errorMessage and a toast, while a failed file download only replaces the
 * text with a placeholder.
 */
import { ref } from 'vue'
import { getMusicHistoryText } from '@/interface/music'
import { showToast } from '@/shell/feedback'
import { request } from '@/shell/network'
import { errorText } from '@/utils/errorText'
import { $baseURL } from '@/utils/request'

/** Loads an event's full text: its record first, then the file that the record refers to. */
export function useHistoryDetail(id: string | undefined, setTitle: (title: string) => void) {
  const hasDetail = ref(false)
  const textContent = ref('')
  const isLoading = ref(false)
  const errorMessage = ref('')

  async function loadDetailData() {
    if (!id) {
      errorMessage.value = '缺少必要参数'
      return
    }
    isLoading.value = true
    errorMessage.value = ''
    try {
      const reply = await getMusicHistoryText(id)
      // An empty reply ends the load with no message and no detail; the finally block still clears
      // isLoading.
      if (!reply) return
      const [detail] = reply.code === 200 && Array.isArray(reply.data) ? reply.data : []
      // A refusal shows the server's message if it has one, while code 200 with an empty list gets
      // the fixed text.
      if (!detail) throw new Error((reply.code !== 200 && reply.message) || '获取详情失败')
      // downloadTextContent catches its own failures, so hasDetail turns true even when the text
      // is only a placeholder.
      if (detail.TextFilePath) textContent.value = await downloadTextContent(detail.TextFilePath)
      hasDetail.value = true
      setTitle('音乐史详情')
    } catch (error) {
      console.error('获取音乐史详情失败：', error)
      errorMessage.value = errorText(error, '获取详情失败，请重试')
      showToast(errorMessage.value)
    } finally {
      isLoading.value = false
    }
  }

  void loadDetailData()
  return { hasDetail, textContent, isLoading, errorMessage, loadDetailData }
}

/** Downloads a text file, or returns a placeholder message. */
async function downloadTextContent(path: string) {
  try {
    const { statusCode, data } = await request({ url: `${$baseURL}${path}`, responseType: 'text' })
    if (statusCode === 200) return data as string
    console.error('下载txt文件失败：', statusCode)
    return '无法加载详细内容'
  } catch (error) {
    console.error('下载txt文件错误：', error)
    return '加载详细内容时出错'
  }
}
