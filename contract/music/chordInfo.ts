/**
 * Holds the Chinese teaching text for ten chord types, keyed by type code, as rich text that has
 * to be rendered as markup. Three of them, `major`, `minor` and `7`, also list example
 * progressions with recordings.
 */
export interface Progression {
  name: string
  chords: string
  /** File name of the recording. */
  file: string
}

interface ChordInfo {
  /** Two paragraphs of rich text. */
  theory: string
  /**
   * Absent, not empty, for types without examples, so a reader needs a fallback before looping.
   * Take `file` as given instead of building it from `name`: "I7-IV7-V7" is stored as "blues.mp3".
   */
  progressions?: Progression[]
}

/**
 * The key type is any string, so a lookup of an unlisted code compiles but yields undefined at run
 * time. The key 7 is the same property as '7'. Being an integer key it is enumerated first, ahead
 * of `major`, so don't take a display order from `Object.keys`.
 */
export const chordInfo: Record<string, ChordInfo> = {
  major: {
    theory: `<p>大三和弦由根音、大三度音和纯五度音构成，音响明亮而稳定，是大调中最核心的和弦：大调的主和弦、下属和弦与属和弦都是大三和弦。</p>
<p><strong>音程结构</strong><br>根音到三音：大三度<br>三音到五音：小三度<br>根音到五音：纯五度</p>`,
    progressions: [
      { name: 'I-IV-V-I', chords: 'C-F-G-C (C大调)', file: 'I-IV-V-I.mp3' },
      { name: 'I-V-vi-IV', chords: 'C-G-Am-F (C大调)', file: 'I-V-vi-IV.mp3' },
    ],
  },
  minor: {
    theory: `<p>小三和弦由根音、小三度音和纯五度音构成，音响比大三和弦柔和、暗淡，是小调中最核心的和弦，小调的主和弦就是小三和弦。</p>
<p><strong>音程结构</strong><br>根音到三音：小三度<br>三音到五音：大三度<br>根音到五音：纯五度</p>`,
    progressions: [
      { name: 'i-iv-V-i', chords: 'Am-Dm-E-Am (A小调)', file: 'i-iv-V-i.mp3' },
      { name: 'i-VI-III-VII', chords: 'Am-F-C-G (A小调)', file: 'i-VI-III-VII.mp3' },
    ],
  },
  7: {
    theory: `<p>属七和弦由四个音按三度叠置而成，根音是调式的属音（第五级）。它的音响不稳定，具有强烈的解决倾向，通常进行到主和弦。</p>
<p><strong>音程结构</strong><br>根音到三音：大三度<br>根音到五音：纯五度<br>根音到七音：小七度</p>`,
    progressions: [
      { name: 'II7-V7-I', chords: 'D7-G7-C (C大调)', file: 'II7-V7-I.mp3' },
      { name: 'I7-IV7-V7', chords: 'C7-F7-G7 (蓝调风格)', file: 'blues.mp3' },
    ],
  },
  maj7: {
    theory: `<p>大七和弦是在大三和弦之上，再加一个与根音相距大七度的音。它的根音可以是调式中的任意音级，音响明亮而略带朦胧，常见于爵士乐与流行音乐。</p>
<p><strong>音程结构</strong><br>根音到三音：大三度<br>根音到五音：纯五度<br>根音到七音：大七度</p>`,
  },
  m7: {
    theory: `<p>小七和弦是在小三和弦之上，再叠置一个小三度音。它只带轻微的不协和感，音响柔和而暗淡。</p>
<p><strong>音程结构</strong><br>根音到三音：小三度<br>根音到五音：纯五度<br>根音到七音：小七度</p>`,
  },
  dim: {
    theory: `<p>减三和弦由根音、小三度音和减五度音构成，两个三度都是小三度。它的音响不协和而紧张，需要解决，大调的第七级上就是减三和弦。</p>
<p><strong>音程结构</strong><br>根音到三音：小三度<br>三音到五音：小三度<br>根音到五音：减五度</p>`,
  },
  aug: {
    theory: `<p>增三和弦由根音、大三度音和增五度音构成，两个三度都是大三度。它的音响不协和而紧张，带有向外扩张的感觉。</p>
<p><strong>音程结构</strong><br>根音到三音：大三度<br>三音到五音：大三度<br>根音到五音：增五度</p>`,
  },
  sus4: {
    theory: `<p>挂四和弦由根音、纯四度音和纯五度音构成，用四度音代替了三度音，因此听不出大小调的色彩。四度音常常下行解决到三度音。</p>
<p><strong>组成音</strong><br>根音<br>纯四度音：代替三度音<br>纯五度音</p>`,
  },
  sus2: {
    theory: `<p>挂二和弦由根音、大二度音和纯五度音构成，从低到高依次是一个大二度和一个纯四度。</p>
<p>它用二度音代替了三度音，既不偏大调也不偏小调，音响空灵开阔。</p>`,
  },
  add9: {
    theory: `<p>加九和弦由四个音构成：根音、三度音、五度音和九度音。下方是大三和弦时称为大加九和弦，是小三和弦时称为小加九和弦。</p>
<p>它与九和弦的区别在于没有七度音，因此音响柔和，常用来为三和弦增添色彩。</p>`,
  },
}
