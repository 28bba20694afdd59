// Stretching an LED strip by one of its ends. The other end and the height stay.
// A strip never gets shorter than `LED_MIN_LENGTH` by this, nor starts before its wall.

import type { Room } from '../../records/room.ts'
import { ELEMENT_GENITIVES } from '../../room/element-names.ts'
import { resolveElement } from '../../room/elements.ts'
import { sharesHeight, sharesWidth, toStep, type WallPlacement, wallSite } from './placing.ts'
import {
  type Guide,
  guideU,
  nearestGuides,
  neighbours,
  type PlaceOptions,
  type WallSite,
} from './snap-guides.ts'
import { boxOf, type WallBox } from './wall-coordinates.ts'

export const LED_MIN_LENGTH = 100

export type StripEnd = 'start' | 'end'

/** The strip with its `end` at `u`; null when the wall has no such strip. */
export function resizeLed(
  room: Room,
  wallId: string,
  elementId: string,
  end: StripEnd,
  u: number,
  options: PlaceOptions = {},
): WallPlacement | null {
  const element = room.elements?.find(({ id }) => id === elementId)
  const site = wallSite(room, wallId, options)
  if (element?.type !== 'led' || !site) return null
  const resolved = resolveElement(room, site.solved, { ...element, wallId })
  if (!resolved) return null

  const strip = boxOf(resolved)
  const elevation = Math.round(strip.z0)
  const unchanged: WallPlacement = {
    offset: Math.round(strip.u0),
    elevation,
    width: Math.round(strip.u1 - strip.u0),
    snaps: [],
    pushed: false,
    blocked: true,
  }
  // The minimum length wins over the wall's end, but a strip can't start before its wall.
  if (end === 'start' && strip.u1 < LED_MIN_LENGTH) return unchanged

  const fixed = end === 'start' ? strip.u1 : strip.u0
  const hold = (value: number): number =>
    end === 'start'
      ? Math.min(Math.max(0, value), fixed - LED_MIN_LENGTH)
      : Math.max(Math.min(site.size.length, value), fixed + LED_MIN_LENGTH)
  const asked = hold(u)
  const reach = Math.max(0, options.tolerance ?? 0)
  const guides = endGuides(site, elementId, end).filter(
    ({ value }) => (end === 'start' ? fixed - value : value - fixed) >= LED_MIN_LENGTH,
  )
  const guide = reach > 0 ? nearestGuides(guides, asked, reach)[0] : undefined
  const moved = guide?.value ?? hold(toStep(asked, options.step))

  const stopped = stopAtObstacles(site, strip, end, moved)
  const pushed = stopped !== moved
  const [left, right] = end === 'start' ? [stopped, fixed] : [fixed, stopped]
  if (pushed && right - left < LED_MIN_LENGTH) return unchanged

  const offset = Math.round(left)
  return {
    offset,
    elevation,
    width: Math.round(right) - offset,
    snaps: guide && !pushed ? [guide.snap] : [],
    pushed,
    blocked: false,
  }
}

/** The wall's corner, the near edges of obstacles and both ends of other strips. */
function endGuides(site: WallSite, elementId: string, end: StripEnd): Guide[] {
  return [
    guideU(end === 'start' ? 0 : site.size.length, 'corner', 'угол'),
    ...site.obstacles.map(({ id, kind, u0, u1 }) =>
      guideU(end === 'start' ? u1 : u0, 'edge', `край ${ELEMENT_GENITIVES[kind]}`, id),
    ),
    ...neighbours(site, elementId)
      .filter(({ element }) => element.type === 'led')
      .flatMap(({ element, box }) => [
        guideU(box.u0, 'neighbour', 'конец ленты', element.id),
        guideU(box.u1, 'neighbour', 'конец ленты', element.id),
      ]),
  ]
}

/** The moving end, pulled back to the near edge of whatever the strip would run into. */
function stopAtObstacles(site: WallSite, strip: WallBox, end: StripEnd, moved: number): number {
  const span = end === 'start' ? { ...strip, u0: moved } : { ...strip, u1: moved }
  const hit = site.obstacles.filter(
    (obstacle) => sharesHeight(span, obstacle) && sharesWidth(span, obstacle),
  )
  if (hit.length === 0) return moved
  return end === 'start'
    ? Math.max(...hit.map(({ u1 }) => u1))
    : Math.min(...hit.map(({ u0 }) => u0))
}
