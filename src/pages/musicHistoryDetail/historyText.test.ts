/*
 * Checks the parser by writing its nested result back as one marked string, so that each case
 * compares two short texts.
 */
import { expect, it } from 'vitest'
import { formatRichTextContent } from './historyText'

/** Serialises the marks: # heading, [term], <year>, “quotation”; "|" separates paragraphs, "/" lines. */
const written = (text: string) =>
  formatRichTextContent(text)
    .map((lines) =>
      lines
        .map(
          ({ heading, parts }) =>
            (heading ? '#' : '') +
            parts
              .map(({ quote, runs }) => {
                // Year marks go inside term marks, so a run that is both reads "[<1600年>]".
                const inside = runs
                  .map((run) => {
                    const year = run.year ? `<${run.text}>` : run.text
                    return run.term ? `[${year}]` : year
                  })
                  .join('')
                return quote ? `“${inside}”` : inside
              })
              .join(''),
        )
        .join('/'),
    )
    .join('|')

// Each row holds a name, the source and the expected marks. In the years case, "123456" yields the
// year 1234 and a plain 56; in the quotations case, the unpaired last quote stays ordinary text.
it.each([
  ['nothing', '', ''],
  ['breaks of both kinds', '一\r\n二\n\n\n\n三\n', '一/二|三'],
  ['headings', '1. 起源\n2、发展\n1750年巴赫去世\n12音体系', '#1. 起源/#2、发展/<1750年>巴赫去世/12音体系'],
  ['years cut into fours', '123456和17501751年', '<1234>56和<1750><1751年>'],
  ['terms', '【复调】与【】和【未完', '[【复调】]与【】和【未完'],
  ['a year in a term', '【1600年】', '[【][<1600年>][】]'],
  ['quotations in pairs', '他说"好"，又说"1804', '他说“"好"”，又说"<1804>'],
  ['a quotation over a paragraph', '"一\n\n二"三', '“"一”|“二"”三'],
  ['markup as text', "<b>粗</b>&amp;'", "<b>粗</b>&amp;'"],
])('reads %s', (_, text, marked) => {
  expect(written(text)).toBe(marked)
})
