// How the app names itself to the service, and which addresses of a service it accepts.

import { APP_INFO_HEADER } from '@crew/domain/contract/errors/ids'
import type { AppPlatform } from '@crew/domain/records/error-ids'
import type { AppInfo } from './ports.ts'

export function appPlatform(os: string): AppPlatform {
  if (os === 'web') return 'mobile-web'
  return os === 'ios' ? 'ios' : 'android'
}

/** "1.4.0+3f2a91c": the version and, when the build has one, its source revision. */
export function formatAppVersion(version: string, buildId: string): string {
  const cleaned = (text: string) => text.replace(/[^\w.-]/g, '')
  const build = cleaned(buildId).slice(0, 12)

  return `${cleaned(version) || '0.0.0'}${build && `+${build}`}`.slice(0, 64)
}

/** The header that every request carries. */
export function appInfoHeaders(platform: AppPlatform, version: string): Record<string, string> {
  return { [APP_INFO_HEADER]: `${platform}/${version}` }
}

/** "android 15": what error reports say about the device. */
export function platformDetails(app: AppInfo): string {
  return `${app.os} ${app.osVersion}`.trim()
}

const ENCRYPTED = /^https:\/\/[^/]/i
const LOOPBACK = /^http:\/\/(localhost|127(\.\d{1,3}){3}|\[::1\])(:\d+)?(\/|$)/i

/**
 * The service's address without trailing slashes. The session token travels to it, so an address
 * without encryption is taken only on this very machine, or in a development build.
 */
export function serviceAddress(app: AppInfo): string {
  const address = app.serviceAddress.replace(/\/+$/, '')
  if (ENCRYPTED.test(address) || LOOPBACK.test(address) || app.development) return address

  throw new Error(`Адрес сервиса должен начинаться с https://, а задан «${address}».`)
}
