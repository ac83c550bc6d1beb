/*
 * Checks that an answer keeps its formatting and single line breaks, while HTML is escaped and an
 * image shrinks to its alternative text.
 */
import { expect, it } from 'vitest'
import { markdownToHtml } from './markdown'

it.each([
  ['**大调**\n小调', '<p><strong>大调</strong><br>小调</p>'],
  ['a <img src=x onerror=alert(1)> b', '<p>a &lt;img src=x onerror=alert(1)&gt; b</p>'],
  ['<script>alert(1)</script>', '&lt;script&gt;alert(1)&lt;/script&gt;'],
  ['![五线谱](https://example.com/a.png)', '<p>五线谱</p>'],
])('turns %s into %s', (markdown, html) => {
  expect(markdownToHtml(markdown).trim()).toBe(html)
})
