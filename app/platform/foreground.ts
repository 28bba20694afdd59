// When the app comes to the front and when it leaves it. In a browser that is its tab.
// Each function returns a call that ends the subscription.

import { AppState } from 'react-native'

export function onForeground(listener: () => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active') listener()
  })
  return () => subscription.remove()
}

/** The last moment at which work is sure to be done: Android may end the app right after it. */
export function onBackground(listener: () => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'background') listener()
  })
  return () => subscription.remove()
}
