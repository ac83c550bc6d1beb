import { sendWaitingAnswers } from '@/common/questions/answerOutbox'
import { onPageShow } from '@/shell/page'

/** At every show of a page that counts answers, and again once those on their way have arrived. */
export const onCountsDue = (load: () => unknown) =>
  onPageShow(async () => {
    void load()
    if (await sendWaitingAnswers()) void load()
  })
