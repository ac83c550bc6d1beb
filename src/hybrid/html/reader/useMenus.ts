/*
 * Holds which level of the floating menu is open and closes it after a pause on narrow windows.
 * Two timers work in a chain: the first runs once from setup and starts the countdown, which ends
 * in the automatic hiding. Reading collapses the whole menu, while other modes lose only the
 * secondary level.
 */
import { useTimeoutFn } from '@vueuse/core'
import { computed, ref, type Ref } from 'vue'
import type { Mode } from './gestures'

type MenuState = 'collapsed' | 'main' | 'secondary'

const TOGGLES: Record<MenuState, { icon: string; title: string; next: MenuState }> = {
  collapsed: { icon: 'i-tabler-menu-2', title: '展开菜单', next: 'main' },
  main: { icon: 'i-tabler-dots', title: '显示详细菜单', next: 'secondary' },
  secondary: { icon: 'i-tabler-x', title: '关闭详细菜单', next: 'main' },
}

const AUTO_HIDE_DELAY = 3000
const FIRST_COUNTDOWN_DELAY = 2000
const NARROW_WIDTH = 768

const isNarrow = () => window.innerWidth <= NARROW_WIDTH

/** The two levels of the floating menu, which hide by themselves on narrow screens. */
export function useMenus(mode: Ref<Mode>) {
  const state = ref<MenuState>('main')
  const countdown = useTimeoutFn(autoHide, AUTO_HIDE_DELAY, { immediate: false })
  // Without any input the menu hides 2000 + 3000 ms after setup.
  const firstCountdown = useTimeoutFn(() => isNarrow() && countdown.start(), FIRST_COUNTDOWN_DELAY)

  function hideSecondaryMenu() {
    if (state.value === 'secondary') state.value = 'main'
  }

  function autoHide() {
    // Somebody may be typing in the menu, so the countdown begins anew instead of hiding it.
    if (document.activeElement?.matches('input, textarea')) countdown.start()
    else if (mode.value === 'read') state.value = 'collapsed'
    else hideSecondaryMenu()
  }

  // Both must stop, since a pending first countdown would start the other one again.
  function stopAutoHide() {
    firstCountdown.stop()
    countdown.stop()
  }

  function resetAutoHide() {
    if (!isNarrow()) return
    if (state.value === 'collapsed') state.value = 'main'
    countdown.start()
  }

  return {
    state,
    toggle: computed(() => TOGGLES[state.value]),
    pressToggle: () => (state.value = TOGGLES[state.value].next),
    toggleMainMenu: () => (state.value = state.value === 'collapsed' ? 'main' : 'collapsed'),
    hideSecondaryMenu,
    stopAutoHide,
    resetAutoHide,
  }
}
