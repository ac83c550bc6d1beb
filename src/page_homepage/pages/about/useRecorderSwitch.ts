import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { getStorage, setStorage } from '@/shell/storage'

const TAPS = 7
const WINDOW = 5000

/** Seven taps within five seconds change between the two recorders of the exam rooms. */
export function useRecorderSwitch() {
  const { after } = useTimers()
  let count = 0
  let closeWindow = () => {}

  const forget = () => {
    count = 0
  }

  return function tap() {
    if (!count) closeWindow = after(WINDOW, forget)
    count += 1
    if (count < TAPS) return
    closeWindow()
    forget()
    const useOldTranscribe = getStorage('use-old-transcribe') !== true
    setStorage('use-old-transcribe', useOldTranscribe)
    showToast(useOldTranscribe ? '已开启旧版转写' : '已关闭旧版转写')
  }
}
