/*
 * Keeps a post's text together with the topics and people chosen for it. A topic is in two places,
 * as a token in the text and as an entry in the list, so adding or toggling one updates both.
 * Mentions, and tokens dropped through `dropToken`, change the lists alone, which leaves the text
 * to the caller.
 */
import { computed, ref } from 'vue'
import { MAX_TEXT_LENGTH, type Token } from '@/common/comments/tokens'
import { showToast } from '@/shell/feedback'
import type { MentionEntry } from '@contract/posts/interactions'

export interface Topic {
  id: string | number
  hashtagString: string
}

/**
 * The trailing space belongs to the token: it counts towards the length and goes when the topic is
 * deselected.
 */
const tokenOf = (topic: Topic) => `#${topic.hashtagString}# `

/** The text of a post, with the topics and the people chosen for it. */
export function usePostText(preselected?: Topic) {
  const inputText = ref(preselected ? tokenOf(preselected) : '')
  const selectedHashtags = ref(preselected ? [preselected] : [])
  const aiyList = ref<MentionEntry[]>([])
  const names = computed(() => [
    ...selectedHashtags.value.map((topic) => topic.hashtagString),
    ...aiyList.value.map((person) => person.mentionedNickname),
  ])

  // Ids are compared as strings, since the same topic may come with 7 or with '7'.
  const indexOf = ({ id }: Topic) => selectedHashtags.value.findIndex((topic) => String(topic.id) === String(id))
  const isChosen = (topic: Topic) => indexOf(topic) >= 0

  /** False, with a toast, when the text has no room for so many more characters. */
  function ensureRoom(length: number) {
    const hasRoom = inputText.value.length + length <= MAX_TEXT_LENGTH
    if (!hasRoom) showToast('当前字数已满')
    return hasRoom
  }

  function addTopic(topic: Topic, success = '已选择话题') {
    // A token already in the text, perhaps typed by hand, is adopted and not added again. It must
    // include the trailing space to be found.
    const addition = inputText.value.includes(tokenOf(topic)) ? '' : tokenOf(topic)
    // Checked before anything changes, so a topic that doesn't fit leaves both the text and the
    // list as they were.
    if (!ensureRoom(addition.length)) return
    inputText.value += addition
    if (!isChosen(topic)) selectedHashtags.value.push(topic)
    showToast(success, { icon: 'success' })
  }

  function toggleTopic(topic: Topic) {
    if (!isChosen(topic)) return addTopic(topic)
    selectedHashtags.value.splice(indexOf(topic), 1)
    // Given a string, `replace` takes out the first match alone, so a later copy of the token
    // stays in the text.
    inputText.value = inputText.value.replace(tokenOf(topic), '')
    showToast('已取消选择话题', { icon: 'success' })
  }

  function addMention(person: MentionEntry) {
    // People are told apart by user code, so two with the same nickname can both be listed.
    if (!aiyList.value.some((known) => known.mentionedUserCode === person.mentionedUserCode)) aiyList.value.push(person)
  }

  function dropToken({ kind, name }: Token) {
    // A token carries just a name, so everyone listed under that nickname is dropped together.
    if (kind === 'mention') aiyList.value = aiyList.value.filter((person) => person.mentionedNickname !== name)
    else selectedHashtags.value = selectedHashtags.value.filter((topic) => topic.hashtagString !== name)
  }

  return {
    inputText,
    selectedHashtags,
    aiyList,
    names,
    isChosen,
    ensureRoom,
    addTopic,
    toggleTopic,
    addMention,
    dropToken,
  }
}
