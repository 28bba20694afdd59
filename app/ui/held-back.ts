// Something on a screen that goes first when the user goes back, whichever way back is taken.

import { useIsFocused, useNavigation } from 'expo-router'
import { usePreventRemove } from 'expo-router/react-navigation'
import { useEffect, useEffectEvent } from 'react'
import { holdBrowserBack } from '../platform/browser-back'

/** While it `holds`, the screen is left only after a yes of `mayLeave`: at once, or when it comes. */
export function useHeldBack(holds: boolean, mayLeave: () => true | Promise<boolean>): void {
  const navigation = useNavigation()
  const ask = useEffectEvent(mayLeave)
  // A browser doesn't tell which screen it leaves, and a screen below the one on top has nothing to say.
  const isHeld = useIsFocused() && holds

  usePreventRemove(isHeld, async ({ data: { action } }) => {
    const answer = mayLeave()
    if (answer === true || (await answer)) navigation.dispatch(action)
  })
  useEffect(() => {
    if (isHeld) return holdBrowserBack(async () => ask())
  }, [isHeld])
}
