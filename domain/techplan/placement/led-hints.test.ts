/*
 * Checks how a designer's texts become LED strips. The first group only sorts a text into a place;
 * the second runs whole lists of hints against a test room and compares the strips, the hints
 * handed back and the warnings. Passing anchors means that a later call may still deal with the
 * rest, while leaving them out makes the call the last one, which has to place a hint or warn
 * about it.
 */
import { describe, expect, it } from 'vitest'
import type { RoomKind } from '../../records/room.ts'
import { PROPOSAL_CATEGORIES } from '../../records/tech-plan-exchange.ts'
import { analyzeRoom } from '../../room/analysis.ts'
import { hall } from '../../room/test-rooms.ts'
import { type LedAnchors, ledByHints, ledPlaceOf } from './led-hints.ts'
import { RoomPlacer } from './placer.ts'

describe('ledPlaceOf', () => {
  // Null is for texts that aren't about light, even if they name the floor, while "unknown" is
  // light without a recognised place. The last three rows guard against taking a shelf, a strip or
  // a towel rail for the floor, as their words begin with the same letters in Russian.
  it.each([
    ['Подсветка столешницы', 'counter'],
    ['парящий потолок', 'ceiling'],
    ['LED над зеркалом', 'mirror'],
    ['LED-лента', 'unknown'],
    ['тёплый пол', null],
    ['Подсветка пола', 'floor'],
    ['LED по полу', 'floor'],
    ['напольная подсветка', 'floor'],
    ['подсветка полки', 'unknown'],
    ['LED-полоса', 'unknown'],
    ['подсветка полотенцесушителя', 'unknown'],
  ])('finds the place of «%s»', (text, place) => {
    expect(ledPlaceOf(text)).toBe(place)
  })
})

describe('ledByHints', () => {
  type Things = Parameters<typeof hall>[0]

  // Builds a new placer for each call, so strips from one call can't block the next. The reason
  // returned is that of the first strip alone.
  function strips(
    hints: string[],
    anchors?: LedAnchors,
    things: Things = [],
    kind: RoomKind = 'kitchen',
  ) {
    const room = analyzeRoom(hall(things))
    const placer = new RoomPlacer('r', room, new Set(PROPOSAL_CATEGORIES))
    const waiting = ledByHints(placer, hints, kind, anchors)
    // Written as wall, start + length and height, to compare a strip in one string.
    const placed = placer.proposals.map(
      ({ element }) =>
        `${element.wallId} ${element.offset}+${element.width} at ${element.elevation}`,
    )
    return { placed, waiting, warnings: placer.warnings, reason: placer.proposals[0]?.reason }
  }
  // Reaches the end of w0, which is 4000 long, so the corner rule has something to cut.
  const counter = { wallId: 'w0', u0: 600, u1: 4000, z: 1410 }

  // The end moves from 4000 to 3970, which leaves 3370 from 600. A duct at 3600–4000 leaves no
  // strip at all, and the hint isn't handed back either.
  it('cuts a strip back from the corner, and puts none through a duct', () => {
    const hint = 'подсветка рабочей зоны'
    const { placed, reason } = strips([hint], { counter })
    expect(placed).toEqual(['w0 600+3370 at 1410'])
    expect(reason).toBe(
      'LED-лента под шкафами над столешницей — по дизайну: «подсветка рабочей зоны»; длину и место уточните',
    )
    const duct = { type: 'vent', offset: 3600, width: 400 } as const
    expect(strips([hint], { counter }, [duct])).toMatchObject({ placed: [], waiting: [] })
  })

  // The mirror's strip is 600 long around its middle, so 1000 gives 700–1300. The floor and niche
  // hints wait without a warning; the carpet is not about light and simply drops out.
  it('leaves to a later call what this one has no place for', () => {
    const hints = ['подсветка зеркала', 'подсветка пола', 'лента в нише', 'ковёр']
    const { placed, waiting, warnings } = strips(hints, { mirror: { wallId: 'w1', center: 1000 } })
    expect(placed).toEqual(['w1 700+600 at 1800'])
    expect([waiting, warnings]).toEqual([['подсветка пола', 'лента в нише'], []])
  })

  // Two hints for the ceiling give one strip per wall, 50 short of each corner. The door covers w0
  // up to 3800, so the floor strip skips that wall, while the ceiling strip passes above it. The
  // two hints that can't be placed end as warnings, not as waiting hints.
  it('runs strips around the room at last, each place once, and tells what it can’t place', () => {
    const door = { type: 'door', offset: 0, width: 3800 } as const
    const hints = [
      'парящий потолок',
      'подсветка по периметру',
      'подсветка пола',
      'подсветка стола',
      'LED в нише',
    ]
    expect(strips(hints, undefined, [door])).toMatchObject({
      placed: [
        'w0 50+3900 at 2580',
        'w1 50+2900 at 2580',
        'w2 50+3900 at 2580',
        'w3 50+2900 at 2580',
        'w1 50+2900 at 100',
        'w2 50+3900 at 100',
        'w3 50+2900 at 100',
      ],
      waiting: [],
      warnings: [
        'LED по дизайну («подсветка стола») — место не понятно, поставьте ленту вручную',
        'LED по дизайну («LED в нише») — места не знаем, поставьте ленту вручную',
      ],
    })
  })
})
