import { shallowReactive } from 'vue'

const addresses = shallowReactive(new Map<string, string>())

/** Takes the address from a record that has just come. It changes with the picture. */
export function rememberAvatar(userCode: string, address?: string) {
  if (address) addresses.set(userCode, address)
}

/** The plain address is the last resort: the browser may remember a former picture for it. */
export const avatarAddressOf = (userCode: string) => addresses.get(userCode) ?? `/userFile/${userCode}/icon/icon.png`
