/*
 * Builds the action sheet of a user's home and runs the chosen entry. A menu is an object from
 * label to action, so the same object yields both the sheet's lines and what each one does. The
 * owner and a visitor get different menus.
 */
import { ref, type Ref } from 'vue'
import { shareSummaryOf, type ProfileViewInfo } from '@/common/profile/profileView'
import { shareLink, shareToWeChat } from '@/common/share/share'
import { usePermission } from '@/mixins/permissionMixin'
import { showActionSheet, showToast } from '@/shell/feedback'
import { pickFiles } from '@/shell/media'
import { openPage } from '@/shell/pageStack'
import { useBlockStore } from '@/store/modules/blocks'

type Menu = Record<string, () => unknown>

/** The "more" menu of a user's home. */
export function useProfileMenu(profile: Ref<ProfileViewInfo | undefined>, isSelf: boolean) {
  const blocks = useBlockStore()
  const { checkPermissionsWithExplain } = usePermission()
  // Only ever switched on here; the page receives the ref and has to reset it.
  const isScanning = ref(false)

  function handleShare() {
    const owner = profile.value
    if (!owner) return showToast('获取用户信息失败')
    return shareToWeChat({
      title: `${owner.username}的个人主页`,
      summary: shareSummaryOf(owner),
      link: shareLink('/pages/userHomeShare.html', { userCode: owner.userId }),
      picture: owner.avatar,
    })
  }

  async function handleChangeWallpaper() {
    if (!(await checkPermissionsWithExplain('WALLPAPER_CHANGE'))) return
    const [picture] = await pickFiles({ accept: 'image/*' })
    // Without a picked file there is nothing to crop, and the page stays as it is.
    if (picture) await openPage('page_homepage/pages/wallpaperCropper/wallpaperCropper', { imgSrc: picture.path })
  }

  const ownMenu: Menu = {
    邀请码: () => openPage('pages/InviteCode/InviteCode'),
    分享主页: handleShare,
    编辑资料: () => openPage('page_homepage/pages/setInformation/setInformation', { pageType: 3 }),
    // One catch covers the permission check, the picking and the opening of the cropper.
    更换墙纸: () => handleChangeWallpaper().catch(() => showToast('更换墙纸失败')),
    扫一扫: () => (isScanning.value = true),
  }

  // Built anew at each opening, so the block entry matches the current state.
  const visitorMenu = (userId: string): Menu => ({
    分享主页: handleShare,
    举报: () => showToast('请在对方的动态或评论中举报具体内容'),
    ...(blocks.isBlocked(userId) ? { 取消屏蔽: () => blocks.unblock(userId) } : { 屏蔽: () => blocks.block(userId) }),
  })

  async function handleMenu() {
    const menu = isSelf ? ownMenu : visitorMenu(profile.value!.userId)
    const chosen = await showActionSheet(Object.keys(menu))
    // Index 0 is a valid choice (邀请码 in the own menu), hence the comparison with undefined.
    if (chosen !== undefined) await Object.values(menu)[chosen]!()
  }

  return { handleMenu, isScanning }
}
