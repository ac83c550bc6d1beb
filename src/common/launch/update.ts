import { appVersion, platform } from '@/shell/device'
import { request } from '@/shell/network'
import { livePages, openPage } from '@/shell/pageStack'
import { $baseURL, $cheeseApi } from '@/utils/request'
import type { UpdateDescriptor, PublishedRelease, ReleaseEntry } from '@contract/launch'

const RELEASE_FILE = '/appStatic/updateVersionTips.json'

/** Background check: failures are not shown to the user. */
export async function getUpdateDescriptor() {
  const { data } = await request({ url: `${$baseURL}${RELEASE_FILE}` })
  return data as UpdateDescriptor
}

/** User-initiated check. Undefined on failure, which the request layer reports. */
export async function getPublishedRelease(showsLoading: boolean) {
  const reply = await $cheeseApi({ url: RELEASE_FILE, method: 'GET' }, showsLoading).catch(() => undefined)
  return reply?.code === 200 ? reply.data : undefined
}

/** The download URL for this platform. */
export const releaseAddress = (release: PublishedRelease = {}) =>
  platform === 'ios' ? release.edition_url_ios : release.edition_url

/** The published release when it is newer than this app. */
export function newerRelease(descriptor: Partial<UpdateDescriptor>) {
  const entry = descriptor[platform]
  const isNewer = entry && Number(entry.edition_number) > Number(appVersion.code)
  return isNewer && Number(descriptor.data?.edition_issue) === 1 ? entry : undefined
}

const isSilent = (release: ReleaseEntry) => Number(release.package_type) === 1 && Number(release.edition_silence) === 1

/** The page fetches the release itself: nothing in its address is trusted. */
export function openUpdatePage() {
  if (!livePages.value.some(({ route }) => route === 'pages/update/update')) void openPage('pages/update/update')
}

/** Opens the update dialog if there is a newer release; failures are ignored. */
export async function offerUpdate() {
  const release = newerRelease(await getUpdateDescriptor().catch(() => ({})))
  if (release && !isSilent(release)) setTimeout(openUpdatePage, 3000)
}
