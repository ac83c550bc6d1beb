import { watch } from 'vue'
import { removeStorage, storageKeys, storedValue } from '@/shell/storage'
import { CACHE_KEYS } from '@/utils/cacheUtils'

/** What a user leaves on the phone under keys that don't name the account. */
const PERSONAL_KEYS = [
  'searchHistory',
  'musicDictionarySearchHistory',
  'musicDictionary_searchHistory',
  'topicRecord',
  'reviewTopic',
  'resultTopicTime',
  'topicRecordPK',
  'reviewTopicPK',
  'studentsList',
]

/** A cached profile holds its relation to the viewer. */
const isPersonal = (key: string) => PERSONAL_KEYS.includes(key) || key.startsWith(CACHE_KEYS.USER_PROFILE)

/** Unlike a sign-out, a switch of accounts keeps the storage; the next user must not find the former one's traces. */
export const forgetFormerUserOnSwitch = () =>
  watch(storedValue('loginIput'), (_, former) => former && storageKeys().filter(isPersonal).forEach(removeStorage), {
    flush: 'sync',
  })
