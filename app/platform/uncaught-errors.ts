// Hears of every error that nobody caught. React Native's own handling of a fatal one still follows.

export interface UncaughtError {
  error: unknown
  fatal: boolean
  /** The hook that heard of it. */
  via: string
}

type GlobalHandler = (error: unknown, fatal?: boolean) => void

declare const ErrorUtils: {
  getGlobalHandler(): GlobalHandler
  setGlobalHandler(handler: GlobalHandler): void
}

declare const HermesInternal:
  | {
      enablePromiseRejectionTracker?(options: {
        allRejections: boolean
        onUnhandled(id: number, error: unknown): void
      }): void
    }
  | undefined

/** `listener` must not throw. */
export function onUncaughtError(listener: (uncaught: UncaughtError) => void): void {
  const previous = ErrorUtils.getGlobalHandler()
  ErrorUtils.setGlobalHandler((error, fatal = false) => {
    listener({ error, fatal, via: 'ErrorUtils' })
    previous(error, fatal)
  })

  if (typeof HermesInternal === 'undefined') return
  HermesInternal?.enablePromiseRejectionTracker?.({
    allRejections: true,
    onUnhandled: (_, error) => listener({ error, fatal: false, via: 'unhandledrejection' }),
  })
}
