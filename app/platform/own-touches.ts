// Which touches a view keeps for itself inside a scrolling screen. On a phone its answer to the
// scroller settles that; only a browser needs more.

import type { RefObject } from 'react'
import type { View } from 'react-native'

/** Whether the screen must stop scrolling while a view holds a touch. */
export const STOPS_SCROLLER = true

/**
 * `holds` tells, while a finger moves, whether the view keeps the touch. Gives whether it can keep the
 * present one.
 */
export function useOwnTouches(_view: RefObject<View | null>, _holds: () => boolean): () => boolean {
  return always
}

const always = () => true
