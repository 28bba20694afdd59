// A screen that does not scroll while a finger drags something on it. The drag is no state of the
// screen's own component: as it starts, only the frame is drawn again, not all that stands in it.

import type { ComponentProps } from 'react'
import { type LiveState, useLive } from '../drawing/live-state'
import { STOPS_SCROLLER } from '../platform/own-touches'
import { Screen } from '../ui/screen'

type Props = Omit<ComponentProps<typeof Screen>, 'scrollEnabled'> & {
  dragging: LiveState<boolean>
}

export function StillScreen({ dragging, ...screen }: Props) {
  const locked = useLive(dragging, (now) => now && STOPS_SCROLLER)
  return <Screen {...screen} scrollEnabled={!locked} />
}
