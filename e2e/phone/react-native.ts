// The native modules and globals of React Native that the app needs to run.

import type { PhoneNetwork } from './network.ts'

/**
 * Physical pixels. Divided by `scale` they give the app's own units: 1080 / 2.625 ≈ 411 and 2400 /
 * 2.625 ≈ 914, which agrees with `FRAME` in views.ts.
 */
const SCREEN = { width: 1080, height: 2400, scale: 2.625, fontScale: 1, densityDpi: 420 }

/** Tells the app an event of the device. */
export type Emit = (event: string, ...words: unknown[]) => void

/** The others are there as well, and do nothing. */
export function reactNativeModules(network: PhoneNetwork, emit: Emit): Record<string, object> {
  return {
    PlatformConstants: {
      getConstants: () => ({
        Release: '15',
        Version: 35,
        reactNativeVersion: { major: 0, minor: 86, patch: 3 },
      }),
    },
    DeviceInfo: {
      getConstants: () => ({
        Dimensions: { windowPhysicalPixels: SCREEN, screenPhysicalPixels: SCREEN },
      }),
    },
    AppState: { getConstants: () => ({ initialAppState: 'active' }) },
    Appearance: { getColorScheme: () => 'light' },
    ShareModule: { share: async () => ({ action: 'sharedAction' }) },
    NativeMicrotasksCxx: { queueMicrotask },
    NativePerformanceCxx: { now: () => performance.now() },
    NativeDOMCxx: {
      linkRootNode: () => ({}),
      // Answers in scaled units, and through `setImmediate`, so `tell` never runs inside the call
      // that asked.
      measureInWindow: (_: object, tell: (...sizes: number[]) => void) =>
        setImmediate(tell, 0, 0, SCREEN.width / SCREEN.scale, SCREEN.height / SCREEN.scale),
    },
    Networking: { sendRequest: requestSender(network, emit) },
  }
}

/** How Android answers an XMLHttpRequest. */
function requestSender(network: PhoneNetwork, emit: Emit) {
  // The caller's `id` goes into every event, which is how answers of requests under way at once
  // are told apart.
  return async (
    method: string,
    address: string,
    id: number,
    headers: [string, string][],
    data: { string?: string } | null,
  ): Promise<void> => {
    try {
      // `fetch` refuses a GET with a body, even an empty string, so a request without text must
      // send null.
      const answer = await network.fetch(address, { method, headers, body: data?.string ?? null })
      emit('didReceiveNetworkResponse', [id, answer.status, {}, address])
      emit('didReceiveNetworkData', [id, await answer.text()])
      // Comes last, after status and text; null means no error.
      emit('didCompleteNetworkResponse', [id, null])
    } catch (error) {
      // A failure becomes an event instead of a rejection, also when the network is off. If the
      // body breaks off, this follows a response already announced.
      emit('didCompleteNetworkResponse', [id, String(error), false])
    }
  }
}
