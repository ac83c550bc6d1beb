import { request, type NetworkReply } from '@/shell/network'
import { $baseURL, getRequestHeaders } from '@/utils/request'
import type { FieldsOf, PathOf } from '@contract/api'

/** Posts an endpoint's fields as the multipart form that the question banks expect. The reply comes back unchecked. */
export function postBankForm<Path extends PathOf<'POST'>>(
  url: Path,
  fields: FieldsOf<`POST ${Path}`>,
  timeout: number,
): Promise<NetworkReply> {
  const boundary = `----WebKitFormBoundary${Date.now()}`
  const parts = Object.entries(fields as object)
    .filter(([, value]) => value !== undefined)
    .flatMap(([name, value]) => [`--${boundary}`, `Content-Disposition: form-data; name="${name}"`, '', String(value)])
  return request({
    url: `${$baseURL}${url}`,
    method: 'POST',
    data: [...parts, `--${boundary}--`, ''].join('\r\n'),
    header: { ...getRequestHeaders(url), 'Content-Type': `multipart/form-data; boundary=${boundary}` },
    timeout,
  })
}
