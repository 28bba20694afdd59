// The phone's network. Its events are reasons to try again; whether there is one, the request itself
// tells. Android may freeze the app over the event that a network is back, and counts a cable to a
// computer as none.

import type { Network } from '@crew/data/ports'
import { addNetworkStateListener } from 'expo-network'

export function watchNetwork(): Network {
  return {
    isOnline: () => true,
    subscribe(listener) {
      const subscription = addNetworkStateListener(() => listener())
      return () => subscription.remove()
    },
  }
}
