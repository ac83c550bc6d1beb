import { isIPv4, isIPv6 } from 'node:net'
import { networkInterfaces } from 'node:os'

export const isLoopback = (host: string) =>
  host === 'localhost' || host === '::1' || (isIPv4(host) && host.startsWith('127.'))

const networkAddresses = () =>
  Object.values(networkInterfaces())
    .flatMap((addresses) => addresses ?? [])
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .map(({ address }) => address)

/** The hosts, as they stand in a URL, that reach a server listening on `host`. The first is the one for a phone. */
export function reachableHosts(host: string) {
  if (host === '0.0.0.0' || host === '::') return [...networkAddresses(), 'localhost']
  if (host === '127.0.0.1') return ['localhost']
  return [isIPv6(host) ? `[${host}]` : host]
}
