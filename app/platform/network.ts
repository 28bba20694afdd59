// Whether the device has a network at all. That says nothing of the service: requests tell.

import type { Network } from '@crew/data/ports'
import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network'

export function watchNetwork(): Network {
  const listeners = new Set<() => void>()
  let isOnline = true

  const take = ({ isConnected }: NetworkState) => {
    if (isOnline === (isConnected !== false)) return
    isOnline = !isOnline
    for (const listener of [...listeners]) listener()
  }
  addNetworkStateListener(take)
  getNetworkStateAsync().then(take, () => {}) // unknown counts as online

  return {
    isOnline: () => isOnline,
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}
