// Whether the browser has a network at all. That says nothing of the service: requests tell.

import type { Network } from '@crew/data/ports'

export function watchNetwork(): Network {
  return {
    isOnline: () => navigator.onLine,
    subscribe(listener) {
      const events = ['online', 'offline']
      for (const event of events) window.addEventListener(event, listener)
      return () => {
        for (const event of events) window.removeEventListener(event, listener)
      }
    },
  }
}
