import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../../records/room.ts'
import { hall } from '../../room/test-rooms.ts'
import { cabinetMountByRule, cabinetPlaceChoices } from './places.ts'

type Thing = Partial<WallElement> & Pick<WallElement, 'type'>

const toilet: Thing = { type: 'plumbing', fixture: 'toilet', installation: true, offset: 900 }
const riser: Thing = { type: 'riser', medium: 'water', width: 100, offset: 2000 }
const fromPhoto: Partial<WallElement> = { source: { kind: 'photo_ai' } }

/** A room of 4 by 3 metres; things stand on its first wall unless they say otherwise. */
function room(id: string, things: readonly Thing[], fields: Partial<Room> = {}) {
  return { id, room: hall(things, { id: `own-${id}`, name: id, kind: 'bathroom', ...fields }) }
}

const choicesIn = (...rooms: ReturnType<typeof room>[]) =>
  cabinetPlaceChoices(rooms, new Set(rooms.map(({ id }) => id)))

describe('cabinetPlaceChoices', () => {
  it('puts the cabinet above an installation with the risers behind it', () => {
    const rooms = [room('b', [toilet, riser])]
    expect(choicesIn(...rooms)).toEqual([
      {
        place: { roomId: 'b', wallId: 'w0', offset: 900, elevation: 1200 },
        roomId: 'b',
        roomName: 'b',
        mount: 'over_installation',
        reason: 'Стояки воды за унитазом на инсталляции — шкаф над инсталляцией, как обычно делают',
        riserId: 'e1',
        toiletId: 'e0',
      },
    ])
    const [low] = cabinetPlaceChoices(rooms, new Set(['b']), { frameHeightMm: 980 })
    expect(low?.place.elevation).toBe(1060)
  })

  it.each([
    ['600 along the next wall', { wallId: 'w1', offset: 550 }, 3400, 'over_installation'],
    ['601 along the next wall', { wallId: 'w1', offset: 551 }, 3400, 'floor'],
    ['601 from the toilet', { wallId: 'w1', offset: 100 }, 3349, 'floor'],
    ['on the wall before', { wallId: 'w3', offset: 2800 }, 500, 'over_installation'],
    ['on the wall opposite', { wallId: 'w2', offset: 3000 }, 900, 'floor'],
  ])('takes a riser %s for what it is', (_, where, offset, mount) => {
    expect(
      choicesIn(
        room('b', [
          { ...toilet, offset },
          { ...riser, ...where },
        ]),
      ),
    ).toMatchObject([{ mount }])
  })

  it('else puts it on the floor at the middle of the first water riser', () => {
    expect(choicesIn(room('b', [{ ...toilet, installation: false }, riser]))).toMatchObject([
      {
        place: { roomId: 'b', wallId: 'w0', offset: 2050, elevation: 300 },
        mount: 'floor',
        reason: 'Ближайшее место у стояков воды (b)',
        riserId: 'e1',
        toiletId: null,
      },
    ])
  })

  it('keeps the place on its wall when the riser was measured past the end', () => {
    const [choice] = choicesIn(room('b', [{ ...riser, offset: 20_000 }]))
    expect(choice?.place.offset).toBe(4000)
  })

  it('offers at most three, above installations first, then by the kind of room', () => {
    const kitchen = room('kitchen', [riser], { kind: 'kitchen' })
    const living = room('living', [riser], { kind: 'living' })
    const bathroom = room('bathroom', [riser])
    const wc = room('wc', [toilet, riser], { kind: 'toilet' })
    const choices = choicesIn(living, kitchen, bathroom, wc)
    expect(choices.map(({ roomId }) => roomId)).toEqual(['wc', 'bathroom', 'kitchen'])
  })

  it.each([
    ['an unconfirmed reading from a photo', { ...riser, ...fromPhoto }],
    ['a sewer riser', { ...riser, medium: 'sewer' as const }],
    ['a gas riser', { ...riser, medium: 'gas' as const }],
    ['a riser without a measured place', { type: 'riser' as const }],
  ])('offers nothing at %s', (_, thing) => {
    expect(choicesIn(room('b', [toilet, thing]))).toEqual([])
  })
})

describe('cabinetMountByRule', () => {
  const rooms = [room('b', [toilet])]
  it.each([
    ['near the toilet', { roomId: 'b', wallId: 'w0', offset: 1500 }, 'over_installation'],
    [
      "by the measured room's id",
      { roomId: 'own-b', wallId: 'w0', offset: 300 },
      'over_installation',
    ],
    ['further away', { roomId: 'b', wallId: 'w0', offset: 1501 }, 'floor'],
    ['on another wall', { roomId: 'b', wallId: 'w1', offset: 900 }, 'floor'],
    ['in a room that is gone', { roomId: 'gone', wallId: 'w0', offset: 900 }, 'floor'],
  ])('decides for a place %s', (_, place, mount) => {
    expect(cabinetMountByRule(rooms, place)).toBe(mount)
  })
})
