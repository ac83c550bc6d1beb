/*
 * Maps the paths of question media to public files through two shared definitions, one with a
 * `name` taken from the path and one without parameters.
 */
import { publicFile } from '../endpoint'
import { text } from '../fields'

const fixed = publicFile({})
const named = publicFile({ name: text() })

/**
 * `/static/question/standardAudio.mp3` also fits the pattern `/static/question/:name`, so the two
 * entries overlap; the literal one declares no `name`.
 */
export const media = {
  /** "1001.svg" is a question's own music, "1001-A.svg" that of an option. */
  'GET /static/question/score/:name': named,
  'GET /static/question/sound/:name': named,
  'GET /static/question/point/:name': named,
  'GET /static/question/singing/:name': named,
  'GET /static/solfeggio/score/:name': named,
  'GET /static/solfeggio/sound/:name': named,
  'GET /static/question/:name': named,
  'GET /weixinMini_static/question/:name': named,
  'GET /static/question/standardAudio.mp3': fixed,
  'GET /playMP3/yy_bzy.mp3': fixed,
  'GET /weixinMini_static/question/music/backgroundAudio.mp3': fixed,
  'GET /weixinMini_static/question/music/click.mp3': fixed,
  'GET /weixinMini_static/question/music/beat.mp3': fixed,
}
