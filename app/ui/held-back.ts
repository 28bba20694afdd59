// Something on a screen that goes first when the user goes back, whichever way back is taken.

import { useIsFocused, useNavigation } from 'expo-router'
import { usePreventRemove } from 'expo-router/react-navigation'
import { useEffect, useEffectEvent } from 'react'
import { holdBrowserBack } from '../platform/browser-back'

/** While it `holds`, the screen is left only after a yes of `mayLeave`: at once, or when it comes. */
export function useHeldBack(holds: boolean, mayLeave: () => true | Promise<boolean>): void {
  const navigation = useNavigation()
  const ask = useEffectEvent(mayLeave)
  const isOnTop = useIsFocused()

  usePreventRemove(holds, async ({ data: { action } }) => {
    const answer = mayLeave()
    if (answer === true || (await answer)) navigation.dispatch(action)
  })
  // A browser doesn't tell which screen it leaves: it is the one on top.
  useEffect(() => {
    if (holds && isOnTop) return holdBrowserBack(async () => ask())
  }, [holds, isOnTop])
}
