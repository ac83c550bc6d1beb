/*
 * Sets up the rich-text editor for an activity's details, together with the actions of its
 * toolbar. The given content is read once, with picture addresses put in; from then on each update
 * writes the editor's HTML back with paths in their place. Toolbar changes go through edit, which
 * reports a missing editor, while an imported article replaces the whole document.
 */
import Image from '@tiptap/extension-image'
import TextAlign from '@tiptap/extension-text-align'
import { Color, TextStyle } from '@tiptap/extension-text-style'
import { Placeholder } from '@tiptap/extensions'
import StarterKit from '@tiptap/starter-kit'
import { useEditor, type ChainedCommands } from '@tiptap/vue-3'
import type { Ref } from 'vue'
import { formatImageUrl, withPictureAddresses, withPicturePaths } from '@/common/activities/pictures'
import { chooseAndUploadMedia } from '@/interface/activities/file'
import { showToast } from '@/shell/feedback'

const BLOCKS = ['paragraph', 'heading']

/** `content` follows whatever the editor shows. */
export function useContentEditor(content: Ref<string>, { label, placeholder }: { label: string; placeholder: string }) {
  const editor = useEditor({
    content: withPictureAddresses(content.value),
    extensions: [
      // The detail page shows no links.
      StarterKit.configure({ link: false }),
      Image,
      TextStyle,
      Color.configure({ types: ['textStyle', ...BLOCKS] }),
      TextAlign.configure({ types: BLOCKS }),
      Placeholder.configure({ placeholder }),
    ],
    editorProps: {
      attributes: {
        role: 'textbox',
        'aria-label': label,
        'aria-multiline': 'true',
        class: 'activity-content max-h-100 min-h-44 overflow-y-auto select-text px-4 py-1 outline-none!',
      },
    },
    // An empty document still has markup such as <p></p>. Storing an empty string instead lets the
    // form's check see the field as unfilled.
    onUpdate: ({ editor }) => (content.value = editor.isEmpty ? '' : withPicturePaths(editor.getHTML())),
  })

  /** Yields whether the editor took the change. */
  function edit(change: (chain: ChainedCommands) => ChainedCommands) {
    // useEditor creates the editor when the component mounts, so there is none before that.
    // focus() returns the cursor to the text after a tap on a toolbar button.
    if (editor.value) return change(editor.value.chain().focus()).run()
    showToast('编辑器未准备好')
    return false
  }

  // With nothing selected, a sample text goes in first, so that the alignment has something
  // visible to act on. The editor can't be missing inside the callback, because edit calls it only
  // when there is one.
  const align = (side: string) =>
    edit((chain) =>
      (editor.value!.state.selection.empty ? chain.insertContent('请在此输入文字') : chain).setTextAlign(side),
    )

  async function insertImage() {
    const { uploaded } = await chooseAndUploadMedia({ mediaType: 'image', count: 1, subDirectory: 'activity-content' })
    // Without an uploaded picture the document stays as it is, and no message comes from here.
    if (!uploaded[0]) return
    const src = formatImageUrl(uploaded[0].path)
    // With the cursor after it, typing goes on below the picture instead of replacing it.
    const nodes = [{ type: 'image', attrs: { src, alt: '活动图片' } }, { type: 'paragraph' }]
    if (edit((chain) => chain.insertContent(nodes))) showToast('图片插入成功', { icon: 'success' })
    else showToast('图片插入失败')
  }

  function setArticle(html: string) {
    // A missing editor makes the chain undefined and so ends in the failure message.
    if (editor.value?.commands.setContent(html)) showToast('导入成功', { icon: 'success' })
    else showToast('导入失败，编辑器错误')
  }

  return { editor, edit, align, insertImage, setArticle }
}
