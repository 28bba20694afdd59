// Which uncaught failures tell nothing about the app: browser quirks, extensions, a lost network,
// and failures that a screen has already shown. The global handlers do not report them.

export interface ErrorInfo {
  name?: string
  message?: string
  stack?: string
  filename?: string
}

const EXTENSION = /(?:chrome|moz|safari|safari-web|ms-browser)-extension:\/\//i

/** What browsers and phones say when a request finds no network. */
const LOST_NETWORK =
  /^(?:Failed to fetch|NetworkError when attempting to fetch resource\.?|Load failed|Network request failed|The network connection was lost\.?|cancelled|The Internet connection appears to be offline\.?)$/i

/** Errors of requests: reported where they happen, when the service is to blame. */
const REQUEST_ERRORS = ['apirequesterror', 'networkerror', 'publicapierror']

export function isNoiseError(info: ErrorInfo): boolean {
  const name = (info.name ?? '').toLowerCase()
  const message = (info.message ?? '').trim()

  return (
    /ResizeObserver loop/i.test(message) ||
    /^Script error\.?$/i.test(message) ||
    name === 'aborterror' ||
    EXTENSION.test(info.stack ?? '') ||
    EXTENSION.test(info.filename ?? '') ||
    (name === 'typeerror' && LOST_NETWORK.test(message)) ||
    REQUEST_ERRORS.includes(name)
  )
}
