// Whether a finger holds the thing under it or scrolls the screen. One that rests a moment takes hold.
// One that moves at once scrolls, and holds nothing any more, also if it rests on its way.
// A mouse scrolls with its wheel, and so takes hold as soon as it moves.

import type { Vec2 } from '@crew/domain/room/geometry'
import { isDrag } from './drag'

/** How long a finger rests before it holds something that stands in a drawing. */
export const REST_MS = 300
/** The same for something that is there to be dragged: whoever scrolls has moved on by then. */
export const PRESS_MS = 100

export class Grip {
  private resting: ReturnType<typeof setTimeout> | undefined
  private readonly onHold: () => void
  private readonly restMs: number

  constructor(onHold: () => void, restMs = REST_MS) {
    this.onHold = onHold
    this.restMs = restMs
  }

  touch(): void {
    this.end()
    this.resting = setTimeout(() => this.hold(), this.restMs)
  }

  /** The finger or mouse is `by` pixels from where it went down. */
  move(by: Vec2, isMouse: boolean): void {
    if (this.resting === undefined || !isDrag(by)) return
    if (isMouse) this.hold()
    else this.end()
  }

  end(): void {
    clearTimeout(this.resting)
    this.resting = undefined
  }

  private hold(): void {
    this.end()
    this.onHold()
  }
}
