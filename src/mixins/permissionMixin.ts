import { onScopeDispose, shallowRef } from 'vue'
import {
  ensureCanRecord,
  missingPermissions,
  permissionScenarios,
  requestPermissions,
  showPermissionDialog,
  type PermissionScenario,
} from '@/utils/permissionHelper'

/** The open permission explanation, rendered by `PermissionExplainModal`. */
export const explanation = shallowRef<PermissionScenario & { settle: (agreed: boolean) => void }>()

/** Explains, asks and offers the settings before a page uses the camera, the microphone or the album. */
export function usePermission() {
  let refuse: (() => void) | undefined

  const showPermissionExplain = (scenario: PermissionScenario) =>
    new Promise<boolean>((resolve) => {
      const settle = (agreed: boolean) => {
        explanation.value = refuse = undefined
        resolve(agreed)
      }
      explanation.value?.settle(false)
      refuse = () => settle(false)
      explanation.value = { ...scenario, settle }
    })

  /** Resolves to whether all permissions are granted. */
  async function checkPermissionsWithExplain(name: keyof typeof permissionScenarios) {
    const scenario = permissionScenarios[name]
    if (!ensureCanRecord(scenario.permissions)) return false
    try {
      if (!(await missingPermissions(scenario.permissions)).length) return true
      if (!(await showPermissionExplain(scenario))) return false
      const refused = await requestPermissions(scenario.permissions)
      if (refused.length) await showPermissionDialog(refused)
      return !refused.length
    } catch (error) {
      console.error('权限检查失败:', error)
      return false
    }
  }

  onScopeDispose(() => refuse?.())
  return { checkPermissionsWithExplain }
}
