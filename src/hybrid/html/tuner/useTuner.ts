/*
 * Ties the tuner screen together: the selected preset, the microphone capture and the note strip.
 * Mounting asks for the microphone and ends in `ready` or `refused`; from `ready`, the toggle
 * starts a capture that feeds each detected frequency to `strip.hear`, and stopping returns to
 * `ready`. The strip borrows the capture's audio context, so reference tones sound only while a
 * capture exists.
 */
import { computed, onMounted, ref } from 'vue'
import { captureUnavailableReason, requestMicrophone } from '@/shell/microphone'
import { startCapture, type Capture } from './capture'
import { checkAndRequestPermission } from './permission'
import { items, presetOf } from './presets'
import { useNoteStrip } from './useNoteStrip'

const buttonTexts = {
  checking: '检查权限中...',
  refused: '需要麦克风权限',
  ready: '开始调音',
  starting: '正在启动...',
  tuning: '停止调音',
}

export function useTuner() {
  const selected = ref(presetOf(location.hash))
  const preset = computed(() => items[selected.value]!)
  const state = ref<keyof typeof buttonTexts>('checking')
  const message = ref('')
  let capture: Capture | undefined

  const strip = useNoteStrip(
    () => preset.value,
    () => capture?.audioContext,
  )

  /** Stores the preset in the URL so that it survives a reload, without adding a history entry. */
  function onItemSelected() {
    history.replaceState(null, '', `#${selected.value}`)
    strip.clear()
  }

  async function start() {
    state.value = 'starting'
    try {
      // A refusal is thrown so that it shares the catch below, which returns the button to `ready`
      // for another try.
      if (!(await checkAndRequestPermission((text) => (message.value = text)))) throw new Error('未获得麦克风权限')
      capture = await startCapture(strip.hear)
      state.value = 'tuning'
    } catch (error) {
      console.error('启动调音器失败:', error)
      state.value = 'ready'
    }
  }

  function stop() {
    strip.silence()
    capture?.stop()
    capture = undefined
    state.value = 'ready'
  }

  const toggleTuning = () => (state.value === 'tuning' ? stop() : start())

  onMounted(async () => {
    // Writes the resolved index back, so an unknown hash such as #9 becomes #0.
    onItemSelected()
    // Tested first because browsers also hide `mediaDevices` on insecure pages, which would
    // otherwise be reported as an unsupported browser.
    if (!isSecureContext) message.value = captureUnavailableReason()!
    else if (!navigator.mediaDevices) message.value = '您的浏览器不支持调音功能，请使用最新版本的浏览器'
    try {
      await requestMicrophone()
      state.value = 'ready'
    } catch (error) {
      console.error('Permission request failed:', error)
      state.value = 'refused'
    }
  })

  return {
    selected,
    preset,
    onItemSelected,
    strip,
    message,
    toggleTuning,
    buttonText: computed(() => buttonTexts[state.value]),
    isTuning: computed(() => state.value === 'tuning'),
    isReady: computed(() => state.value === 'ready' || state.value === 'tuning'),
  }
}
