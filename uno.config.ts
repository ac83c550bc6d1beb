import { defineConfig, presetWind3 } from 'unocss'
import { iconFont } from './scripts/build/iconFont.ts'

/** Design tokens. Everything else, Vant included, takes its colours and sizes from here. */
const colors = {
  /** `accent-tint` is opaque, so that accent text keeps its contrast on any ground. */
  accent: { DEFAULT: '#c92d3c', tint: '#faeced' },
  exam: '#0055ff',
  /** `gold` fills stars and shapes; text takes `gold-dark`, as does a ground under white text. */
  gold: { DEFAULT: '#f5a524', dark: '#946200' },
  violet: '#6c4af0',
  /** The dark end of the duel game's ground. */
  night: '#241660',
  success: '#177a59',
  ink: '#20242e',
  mute: '#676d7d',
  paper: '#f6f7fa',
  line: '#eceef3',
}

/** For style blocks, drawings and inline styles: `var(--color-accent)`, `var(--color-gold-dark)`. */
const colorVariables = Object.entries(colors).flatMap(([name, color]) =>
  Object.entries(typeof color === 'string' ? { DEFAULT: color } : color).map(([shade, value]) => [
    shade === 'DEFAULT' ? `--color-${name}` : `--color-${name}-${shade}`,
    value,
  ]),
)

/** What main buttons and chosen things are painted with: the accent, and blue on exam pages (`.exam-page`). */
const action = { DEFAULT: 'var(--color-action)', tint: 'var(--color-action-tint)' }

const controlKit: Record<string, string> = {
  '--color-action': colors.accent.DEFAULT,
  '--color-action-tint': colors.accent.tint,
  // A Chinese font is named, since the browser would otherwise search for one for every new character.
  '--van-base-font':
    "accidentals, emoji, -apple-system, 'PingFang SC', 'Noto Sans SC', 'Noto Sans CJK SC', 'Microsoft YaHei', system-ui, sans-serif",
  '--van-primary-color': colors.accent.DEFAULT,
  '--van-danger-color': colors.accent.DEFAULT,
  '--van-success-color': colors.success,
  '--van-warning-color': colors.gold.dark,
  '--van-text-color': colors.ink,
  '--van-text-color-2': colors.mute,
  '--van-background': colors.paper,
  '--van-border-color': colors.line,
  '--van-active-color': colors.paper,
  '--van-radius-md': '16px',
  '--van-radius-lg': '20px',
  '--van-button-default-height': '48px',
  '--van-button-default-font-size': '16px',
  '--van-dialog-radius': '20px',
  '--van-popup-round-radius': '20px',
  '--van-cell-font-size': '16px',
  '--van-cell-vertical-padding': '16px',
  '--van-cell-line-height': '24px',
  '--van-field-placeholder-text-color': colors.mute,
  '--van-tab-font-size': '15px',
  '--van-tabs-bottom-bar-width': '20px',
  '--van-toast-radius': '16px',
  '--van-toast-max-width': '80%',
}

const solid = (color: string) => `rounded-card text-white bg-[${color}]`
const largeButton = 'h-12 rounded-card text-body font-600 pressable disabled:opacity-40'

export default defineConfig({
  presets: [presetWind3(), iconFont()],
  content: {
    // The development server would otherwise learn a page's classes too late for its first visit.
    filesystem: process.env.NODE_ENV === 'development' ? ['src/**/*.{vue,ts}'] : [],
    pipeline: { include: [/\.(vue|ts)($|\?)/], exclude: [/node_modules/, /\.test\.ts/] },
  },
  theme: {
    colors: { ...colors, action },
    borderRadius: { card: '16px', panel: '20px' },
    fontSize: {
      page: ['28px', '36px'],
      tab: ['22px', '30px'],
      section: ['18px', '26px'],
      body: ['16px', '24px'],
      /** Tabs, and titles beside a picture. */
      row: ['15px', '22px'],
      second: ['14px', '20px'],
      caption: ['12px', '16px'],
    },
  },
  shortcuts: {
    'page-title': 'text-page font-700',
    'tab-title': 'text-tab font-700',
    'section-title': 'text-section font-600',
    card: 'bg-white rounded-card',
    'accent-ground': 'bg-gradient-to-br from-[#b92636] to-[#d03a47]',
    'exam-ground': 'bg-gradient-to-br from-exam to-[#2468ff]',
    'game-ground': 'bg-night bg-gradient-to-b from-[#5636d6] to-night text-white',
    'game-button':
      'h-14 flex items-center justify-center gap-2 rounded-full bg-gold text-section text-ink font-700 shadow-[0_4px_0_var(--color-gold-dark)] pressable',
    cards: 'flex flex-col gap-3 px-4 pt-4 safe-bottom',
    field: 'bg-paper rounded-card px-4 min-h-14',
    badge: 'flex-none rounded-1.5 px-2 py-1 text-caption',
    'count-badge':
      'h-4.5 min-w-4.5 flex-none rounded-full bg-accent px-1.25 text-center text-caption text-white font-600 leading-4.5 figures',
    chip: 'rounded-full bg-mute/9 text-second text-ink/80',
    'chosen-chip': 'rounded-full bg-action-tint text-second text-action font-600',
    /** Widens a small control's touch area to 44 px without moving anything. */
    'touch-area':
      'relative after:absolute after:left-1/2 after:top-1/2 after:size-full after:min-h-11 after:min-w-11 after:content-empty after:-translate-1/2',
    figures: 'tabular-nums break-words',
    pressable:
      'transition-[transform,background-color,opacity] duration-150 active:scale-97 motion-reduce:transition-none',
    'main-button': `${largeButton} bg-action text-white`,
    'exam-button': `${largeButton} bg-exam text-white`,
    'quiet-button': `${largeButton} bg-paper`,
    'editor-button': `${largeButton} bg-white/12 text-white`,
    'pill-button': 'h-11 rounded-full bg-ink/6 px-6 text-second text-ink font-600 pressable',
    'safe-bottom': 'pb-[calc(env(safe-area-inset-bottom)+16px)]',
    tag_dks: 'badge bg-gold/12 text-gold-dark',
    tag_jxz: 'badge bg-exam/9 text-exam',
    tag_ywc: 'badge bg-violet/9 text-violet',
    tag_dpf: 'badge bg-success/9 text-success',
    'defaultBtn-blue': solid(colors.exam),
    'defaultBtn-red': solid(colors.accent.DEFAULT),
    'hollowOutBtn-red': 'rounded-card border-[.5px] border-solid border-exam text-exam bg-transparent',
    button: `${solid(colors.accent.DEFAULT)} border border-solid border-accent`,
  },
  preflights: [
    {
      // The selector is doubled to outrank Vant's own values, which load later.
      getCSS: () =>
        `:root:root{${[...colorVariables, ...Object.entries(controlKit)]
          .map(([name, value]) => `${name}:${value}`)
          .join(';')}}`,
    },
  ],
})
