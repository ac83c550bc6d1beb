/*
 * Describes the transcoding settings as rows of options and turns the chosen values into a config
 * or a short text. rowsFor decides which settings apply to the mode and the encoder, and configOf
 * copies just those, so a value left over from another mode stays out of the config.
 */
import { resolutionName } from '@/common/recording/ffmpegUtil'
import type { TranscodeConfig } from '@/common/recording/transcodeRecordUtil'

export type Settings = Required<TranscodeConfig>

interface SettingRow {
  key: keyof Settings
  label: string
  options: { id: string | number; name: string }[]
  hint: string
}

const NATIVE_HINT = '使用媒体压缩工具，支持跨平台高质量压缩'
const modes = [
  { id: 'convert', name: '完整转码', hint: '重新编码，可调整质量' },
  { id: 'remux', name: '快速封装', hint: '仅重新封装，速度极快' },
  { id: 'native', name: '智能压缩', hint: NATIVE_HINT },
]
const resolutions = (['original', 1080, 720, 480, 360] as const).map((id) => ({ id, name: resolutionName(id) }))

/**
 * The options show their own values as text, while the ids keep their type: a crf of 23 stays a
 * number.
 */
const row = (key: keyof Settings, label: string, values: (string | number)[], hint: string): SettingRow => ({
  key,
  label,
  options: values.map((id) => ({ id, name: String(id) })),
  hint,
})

/**
 * The hardware encoder is steered by a bitrate, the software encoder by preset and crf, so the two
 * sets of rows exclude each other.
 */
function convertRows(isHardware: boolean): SettingRow[] {
  const encoderHint = isHardware ? 'iOS硬件加速，速度快，功耗低' : '软件编码，兼容性好，质量可调'
  return [
    { key: 'resolution', label: '输出分辨率:', options: resolutions, hint: '选择“原分辨率”保持视频原始尺寸' },
    row('encoder', '编码器:', ['hardware', 'software'], encoderHint),
    ...(isHardware
      ? [row('bitrate', '视频码率:', ['2M', '4M', '8M', '12M'], '码率越高，画质越好，文件越大')]
      : [
          row('preset', '编码速度:', ['ultrafast', 'faster', 'fast', 'medium', 'slow'], '速度越快，文件越大'),
          row('crf', '视频质量:', [18, 20, 23, 24, 28], '质量越高，文件越大'),
        ]),
  ]
}

/** The settings that apply in the chosen mode. */
export function rowsFor({ mode, encoder }: Settings): SettingRow[] {
  const further = {
    convert: convertRows(encoder === 'hardware'),
    remux: [],
    native: [row('nativeQuality', '压缩质量:', ['low', 'medium', 'high'], NATIVE_HINT)],
  }
  // The mode row explains the chosen mode, so its hint changes with it. The assertion needs an
  // entry in `modes` for each possible mode.
  const { hint } = modes.find(({ id }) => id === mode)!
  return [{ key: 'mode', label: '处理模式:', options: modes, hint }, ...further[mode]]
}

/**
 * For convert with the software encoder this copies mode, resolution, encoder, preset and crf, but
 * neither bitrate nor nativeQuality.
 */
export const configOf = (settings: Settings): TranscodeConfig => ({
  ...Object.fromEntries(rowsFor(settings).map(({ key }) => [key, settings[key]])),
  mode: settings.mode,
})

export function getConfigText({ resolution, encoder, bitrate, preset, crf, nativeQuality }: TranscodeConfig) {
  // Values the config lacks are skipped: software, fast and 23 follow the resolution as `software
  // · fast · crf23`.
  const further = [encoder, bitrate, preset, crf && `crf${crf}`, nativeQuality].filter(Boolean)
  return [resolution ? resolutionName(resolution) : '', ...further].join(' · ')
}
