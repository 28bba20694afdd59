// The browser's two events for errors that nobody caught. Its console shows them as well.

import type { UncaughtError } from './uncaught-errors'

export function onUncaughtError(listener: (uncaught: UncaughtError) => void): void {
  window.addEventListener('error', ({ error, message }) => {
    listener({ error: error ?? message, fatal: false, via: 'window.onerror' })
  })
  window.addEventListener('unhandledrejection', ({ reason }) => {
    listener({ error: reason, fatal: false, via: 'unhandledrejection' })
  })
}
