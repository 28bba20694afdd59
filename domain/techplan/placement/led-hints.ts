// LED strips that a designer's project asks for in words: «LED-подсветка под шкафами на кухне».
// A strip goes where the text says, once the rules of the room know that place. Millimetres.

import { normText } from '../../language/stems.ts'
import type { RoomKind } from '../../records/room.ts'
import type { PlacerWall } from './obstacles.ts'
import { type RoomPlacer, STRIP_FROM_CORNER, STRIP_HEIGHT } from './placer.ts'
import type { PointSpec } from './points.ts'
import { freeSpan } from './wall-choice.ts'

export type LedPlace = 'counter' | 'mirror' | 'niche' | 'floor' | 'ceiling'

/** The places that a call knows. One that knows none places what runs around the whole room. */
export interface LedAnchors {
  counter?: { wallId: string; u0: number; u1: number; z: number }
  niche?: { wallId: string; center: number }
  mirror?: { wallId: string; center: number }
}

interface Strip {
  wallId: string
  u0: number
  u1: number
  z: number
}

const LED = /led|лент|подсвет|парящ/

/** The first row that the folded text matches wins. «Полка» is no floor. */
const LED_PLACES: readonly (readonly [LedPlace, RegExp])[] = [
  ['counter', /столешн|фартук|рабоч|под шкаф|кухон/],
  ['mirror', /зеркал/],
  ['niche', /ниш/],
  ['floor', /(?:^|[^а-я])пол(?:а|у|ом|е|ы|ов|ам|ами|ах)?(?![а-я])|напольн|плинтус|ступен|ночн/],
  ['ceiling', /потол|периметр|карниз|парящ/],
]

const STRIP: PointSpec = { category: 'led', type: 'led' }
const MIN_LENGTH = 300
/** A strip at nearly the height of another one lights the same. */
const SAME_LIGHT = 200

const FROM_ENDS = 50
const MIRROR = { half: 300, z: 1800 }
const NICHE = { half: 500, z: 1600 }
const BELOW_CEILING = 120
const FLOOR_Z = 100

/** Where the text wants an LED strip; null when it speaks of none. */
export function ledPlaceOf(text: string): LedPlace | 'unknown' | null {
  const folded = normText(text)
  if (!LED.test(folded)) return null
  return LED_PLACES.find(([, pattern]) => pattern.test(folded))?.[0] ?? 'unknown'
}

/** Places the strips of these hints and returns the hints that wait for a call that knows more. */
export function ledByHints(
  placer: RoomPlacer,
  hints: readonly string[],
  kind: RoomKind,
  anchors: LedAnchors = {},
): string[] {
  if (!placer.allows('led')) return []

  const isLast = Object.keys(anchors).length === 0
  return hints.filter((hint) => {
    const place = ledPlaceOf(hint)
    if (!place) return false

    const found = isLast ? aroundRoom(placer, place) : atAnchor(place, kind, anchors)
    if (!found) {
      if (isLast) placer.warnings.push(unplacedWarning(hint, place))
      return !isLast
    }
    const reason = `${found.text} — по дизайну: «${hint}»; длину и место уточните`
    for (const strip of found.strips) putStrip(placer, strip, reason)
    return false
  })
}

interface FoundPlace {
  text: string
  strips: readonly Strip[]
}

function atAnchor(
  place: LedPlace | 'unknown',
  kind: RoomKind,
  { counter, mirror, niche }: LedAnchors,
): FoundPlace | null {
  if (place === 'counter' && counter && kind === 'kitchen') {
    return { text: 'LED-лента под шкафами над столешницей', strips: [counter] }
  }
  if (place === 'mirror' && mirror) {
    return { text: 'LED-подсветка зеркала', strips: [around(mirror, MIRROR)] }
  }
  if (place === 'niche' && niche) {
    return { text: 'LED-лента в нише', strips: [around(niche, NICHE)] }
  }
  return null
}

function around(
  { wallId, center }: { wallId: string; center: number },
  { half, z }: { half: number; z: number },
): Strip {
  return { wallId, u0: center - half, u1: center + half, z }
}

function aroundRoom(placer: RoomPlacer, place: LedPlace | 'unknown'): FoundPlace | null {
  if (place === 'ceiling') {
    const strips = placer.walls.map((wall) =>
      alongSpan(wall, [0, wall.length], wall.height - BELOW_CEILING),
    )
    return { text: 'LED-лента по периметру потолка', strips }
  }
  if (place === 'floor') {
    const strips = placer.walls.flatMap((wall) => {
      const span = freeSpan(placer, wall, FLOOR_Z)
      return span ? [alongSpan(wall, span, FLOOR_Z)] : []
    })
    return { text: 'LED-подсветка пола', strips }
  }
  return null
}

function alongSpan({ id }: PlacerWall, [from, to]: readonly [number, number], z: number): Strip {
  return { wallId: id, u0: from + FROM_ENDS, u1: to - FROM_ENDS, z }
}

function unplacedWarning(hint: string, place: LedPlace | 'unknown'): string {
  const where = place === 'unknown' ? 'место не понятно' : 'места не знаем'
  return `LED по дизайну («${hint}») — ${where}, поставьте ленту вручную`
}

/** Cut back from the corners; none where the wall is lit already or something is in the way. */
function putStrip(placer: RoomPlacer, { wallId, u0, u1, z }: Strip, reason: string): void {
  const wall = placer.wall(wallId)
  if (!wall) return

  const from = Math.max(u0, STRIP_FROM_CORNER)
  const to = Math.min(u1, wall.length - STRIP_FROM_CORNER)
  const isLit = placer
    .obstaclesOn(wallId)
    .some(({ kind, z0 }) => kind === 'led' && Math.abs(z0 - z) < SAME_LIGHT)
  const box = { wallId, u0: from, u1: to, z0: z, z1: z + STRIP_HEIGHT }
  if (isLit || to - from < MIN_LENGTH || placer.blocked(STRIP, box)) return

  placer.add(STRIP, { wallId, u: from, z }, reason, to - from)
}
