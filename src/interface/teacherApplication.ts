/*
 * Fetches the user's phone number and submits a teacher's application.
 */
import type { Attempt } from '@/utils/attempt'
import { $post, dataOf, sendRequest } from '@/utils/request'
import type { FieldsOf } from '@contract/api'

export type ApplicationBody = FieldsOf<'POST /api/CertifiedController/AuthenticateSubmit'>

/** Up to eleven pictures travel in the body. */
const SUBMIT_TIMEOUT = 120_000

export const getMyPhone = () => dataOf($post('/user/getMyPhone'))

/**
 * Quiet, so the caller has to report a failure. The longer timeout is 120,000 ms, or two minutes.
 */
export const submitApplication = (data: ApplicationBody, attempt: Attempt) =>
  sendRequest({
    url: '/api/CertifiedController/AuthenticateSubmit',
    data,
    attempt,
    timeout: SUBMIT_TIMEOUT,
    isQuiet: true,
  })
