import { SECOND } from '../../kernel/clock'
import { Refusal, refuse } from '../../kernel/endpoint'
import { setting } from '../../kernel/settings'
import { artworkPath } from '../../media/pictures/artwork'

const MAX_BYTES = 5 * 1024 ** 2
const MAX_REDIRECTS = 3
const TIME_LIMIT = 10 * SECOND
const SAMPLE_PATH = '/standIn/articles/sample'
const UNREACHABLE = '文章获取失败，请稍后重试'

/** Laid out as the article host lays out its pages: hidden until its scripts run, with lazy pictures. */
export const sampleArticle = `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>新年音乐会导赏</title>
<div id="img-content" class="rich_media"><h2 class="title">新年音乐会导赏</h2>
<div style="visibility: hidden; opacity: 0; ">
<p style="font-size: 15px; color: #c92d3c; text-align: center;">从圆舞曲到《春节序曲》</p>
<p><img class="wide" width="1200" data-src="${artworkPath('violin', 9, 1200, 600)}" alt="小提琴"></p>
<p style="font-size: 15px;">上半场是三首圆舞曲。听的时候留意第二拍，乐队总会把它稍稍提前。</p>
<p><span style="font-weight: bold;">下半场</span>由民乐团接棒，演出前半小时有导赏，欢迎提前入场。</p>
</div></div><div id="js_tags_preview_toast">阅读原文</div></html>`

async function readLimited(reply: Response) {
  const chunks: Uint8Array[] = []
  let bytes = 0
  for await (const chunk of reply.body as unknown as AsyncIterable<Uint8Array>) {
    bytes += chunk.length
    if (bytes > MAX_BYTES) refuse('文章太大，无法导入', 202)
    chunks.push(chunk)
  }
  return Buffer.concat(chunks).toString()
}

/** Follows redirects within the address's own origin only. */
async function download(first: URL) {
  const signal = AbortSignal.timeout(TIME_LIMIT)
  let url = first
  for (let redirects = 0; redirects <= MAX_REDIRECTS && url.origin === first.origin; redirects++) {
    const reply = await fetch(url, { redirect: 'manual', signal })
    if (reply.ok) return readLimited(reply)
    await reply.body?.cancel()
    const target = reply.headers.get('location')
    if (!target) break
    url = new URL(target, url)
  }
  return refuse(UNREACHABLE, 202)
}

/** Without the setting, this server is the article host. It then fetches nothing, since `ownHost` is the caller's word. */
export async function fetchArticle(address: string, ownHost: string) {
  const origin = setting('VITE_ARTICLE_ORIGIN')
  const url = URL.canParse(address) ? new URL(address) : undefined
  if (!url || url.host !== (origin ? new URL(origin).host : ownHost)) refuse('请输入有效的微信公众号文章链接', 202)
  if (!origin) return url.pathname === SAMPLE_PATH ? sampleArticle : ''
  // Shared links often begin with "http://", whatever the host speaks.
  url.protocol = new URL(origin).protocol
  return download(url).catch((error) => (error instanceof Refusal ? Promise.reject(error) : refuse(UNREACHABLE, 202)))
}
