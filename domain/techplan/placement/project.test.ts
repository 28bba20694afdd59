/*
 * Runs the planner on small flats whose answers can be worked out by hand, then applies what it
 * proposes. Rooms go through `autoPlaceProject` together, so a door recorded in one room can shape
 * the points of its neighbour; each result is read back by its place in the list. The later suites
 * cover the steps around it: turning design files into hints by room, and merging chosen proposals
 * into a room record.
 */
import { describe, expect, it } from 'vitest'
import type { DesignRoom } from '../../design/project-rooms.ts'
import { defaultPanelPlace } from '../../design/wiring/panel-place.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import { designFile, designRoom } from '../../readings/test-designs.ts'
import type { RoomKind, WallElement } from '../../records/room.ts'
import { hall } from '../../room/test-rooms.ts'
import { applyProposals } from './apply.ts'
import { designHintsByRoom } from './design-hints.ts'
import { autoPlaceProject } from './project.ts'
import type { RoomProposals } from './room-points.ts'

/**
 * No `categories` here, so every kind of proposal is allowed in each test that spreads or passes
 * this.
 */
const options = { spec: null, presets: SEGMENT_PRESETS, techPlan: null }

describe('autoPlaceProject', () => {
  const door: WallElement = { id: 'door', type: 'door', wallId: 'w2', offset: 1000, width: 900 }
  // The project-room id `c` differs from the record's own id `C`, so results and hints keyed by
  // the wrong one would show up.
  const corridor: DesignRoom = {
    id: 'c',
    room: hall([], { id: 'C', kind: 'corridor', placement: { x: 0, y: 0, rotationDeg: 0 } }),
  }
  // Placed 3100 lower, so that its `w2` lies against the corridor's `w0`. The two walls run in
  // opposite directions, which is why offsets have to be mirrored between them.
  const bedroom: DesignRoom = {
    id: 'b',
    room: hall([door], { id: 'B', kind: 'bedroom', placement: { x: 0, y: -3100, rotationDeg: 0 } }),
  }

  it('gives each room its hints, in the order of the rooms', () => {
    // The key `x` belongs to no room and must be ignored. The corridor has no entry, so it must
    // get no strips.
    const hints = { b: ['подсветка потолка'], x: ['подсветка пола'] }
    const results = autoPlaceProject([corridor, bedroom], { ...options, hints })
    expect(results.map(({ roomId }) => roomId)).toEqual(['c', 'b'])
    const strips = results.map(
      ({ proposals }) => proposals.filter(({ category }) => category === 'led').length,
    )
    expect(strips).toEqual([0, 4])
    expect(autoPlaceProject([], options)).toEqual([])
  })

  it('knows a doorway that only the room behind it has in its record', () => {
    // The door is 1000 to 1900 of 4000 from the other end, so 2100 to 3000 on the corridor's side.
    const [inFlat] = autoPlaceProject([corridor, bedroom], options)
    // Only the corridor's `w0` matters, the wall it shares with the bedroom. The corridor's record
    // has no door there.
    const onWall = inFlat!.proposals
      .map(({ element }) => element)
      .filter(({ wallId }) => wallId === 'w0')
    // The switch stands 200 before the near edge of the mirrored doorway: 2100 - 200 = 1900.
    expect(onWall).toContainEqual(expect.objectContaining({ type: 'switch', offset: 1900 }))
    const inDoorway = onWall.filter(({ offset = 0 }) => offset > 2100 && offset < 3000)
    expect(inDoorway).toEqual([])
    // Without the bedroom nothing tells of the doorway, and the same corridor gets no switch.
    expect(autoPlaceProject([corridor], options)[0]!.counts.switches.proposed).toBe(0)
  })
})

describe('the doors of a flat', () => {
  const roomAt = (kind: RoomKind, y: number, ...elements: WallElement[]): DesignRoom => ({
    id: kind,
    room: hall(elements, { id: `own-${kind}`, kind, placement: { x: 0, y, rotationDeg: 0 } }),
  })
  // The id is made of wall and width, so two doors in one room need to differ in one of them. Each
  // starts at 1000.
  const doorOn = (wallId: string, width: number, type: 'door' | 'opening' = 'door') => ({
    id: `${wallId}-${width}`,
    type,
    wallId,
    offset: 1000,
    width,
  })
  const entrance = doorOn('w2', 900)

  /** The walls of each room that get such a point. */
  function wallsWith(isPoint: (element: WallElement) => boolean, ...rooms: DesignRoom[]) {
    // A wall is listed once for each matching point, so `['w2']` also means that there is exactly
    // one.
    return autoPlaceProject(rooms, options).map(({ proposals }) =>
      proposals.flatMap(({ element }) => (isPoint(element) ? element.wallId : [])),
    )
  }
  const isIntercom = ({ lowVoltage }: WallElement) => lowVoltage === 'intercom'
  const isSwitch = ({ type }: WallElement) => type === 'switch'

  it.each(['opening', 'door'] as const)(
    'lead in by the entrance, not by a wide inner %s',
    (type) => {
      // The inner door is twice as wide as the entrance, so choosing by width would pick `w0`.
      // What tells them apart is the living room behind `w0`, with nothing behind `w2`.
      const rooms = [roomAt('hall', 0, doorOn('w0', 1800, type), entrance), roomAt('living', -3100)]
      expect(wallsWith(isIntercom, ...rooms)).toEqual([['w2'], []])
      expect(defaultPanelPlace(rooms)?.wallId).toBe('w2')
    },
  )

  it.each([1500, 4000])(
    'leave room for an intercom beside the panel on a wall of %i mm',
    (width) => {
      // On the 1500 wall the door takes 300 to 1200 and leaves only 300 at either end, so little
      // fits beside it. The 4000 wall has plenty of room.
      const walls = [width, 3000, width, 3000].map((length, i) => ({ id: `w${i}`, length }))
      const narrow = { id: 'h', room: { ...hall([], { kind: 'hall' }), walls } }
      narrow.room.elements = [{ id: 'in', type: 'door', wallId: 'w0', offset: 300, width: 900 }]
      const [{ proposals }] = autoPlaceProject([narrow], options) as [RoomProposals]
      const intercom = proposals.find(({ element }) => isIntercom(element))?.element
      const panel = defaultPanelPlace([narrow])!
      expect(intercom).toBeDefined()
      // A clash needs both the same wall and offsets less than 240 apart. On different walls the
      // offsets have nothing to do with each other.
      expect(
        intercom!.wallId === panel.wallId && Math.abs(intercom!.offset! - panel.offset) < 240,
      ).toBe(false)
    },
  )

  it('give a corridor behind the hall no intercom', () => {
    const rooms = [roomAt('hall', 0, doorOn('w0', 800), entrance), roomAt('corridor', -3100)]
    expect(wallsWith(isIntercom, ...rooms)).toEqual([['w2'], []])
  })

  it('get their switches where one comes in: at the entrance, and not at the balcony', () => {
    // On the far side of the living room, away from the hall, and wider than the door people come
    // in by.
    const toBalcony = doorOn('w0', 1500)
    const rooms = [
      roomAt('hall', 0, doorOn('w0', 800), doorOn('w1', 800), entrance),
      roomAt('living', -3100, toBalcony),
    ]
    // The living room has no record of the hall's door: it must learn of it from the hall, and its
    // one switch goes to `w2`, on that side. The hall has three doors and may have switches
    // elsewhere too, so there only `w2` is required.
    const [inHall, inLiving] = wallsWith(isSwitch, ...rooms)
    expect(inHall).toContain('w2')
    expect(inLiving).toEqual(['w2'])
  })
})

describe('designHintsByRoom', () => {
  const rooms = ['Кухня', 'Спальня'].map((name, i) => ({ id: `r${i}`, room: hall([], { name }) }))
  const pages = [
    [
      designRoom({ roomName: 'Кухня', extras: ['Подсветка ниши'], notes: ['Розетки у окна'] }),
      designRoom({ roomName: 'Спальня', extras: ['Парящий потолок'] }),
    ],
  ]

  it('takes the words of files that were applied to the room', () => {
    // Both files hold the same pages, but only the first was applied, and to `r0` alone. Hence
    // nothing for the bedroom, and no words twice.
    const files = [designFile('d', pages, { appliedRooms: ['r0'] }), designFile('other', pages)]
    expect(designHintsByRoom(files, rooms)).toEqual({ r0: ['Подсветка ниши', 'Розетки у окна'] })
    expect(designHintsByRoom([designFile('d', pages)], rooms)).toEqual({})
  })
})

describe('applyProposals', () => {
  // Made for a plain hall, while the tests below apply them to other rooms: proposals and the room
  // they end up in are separate inputs.
  const [{ proposals, ceiling }] = autoPlaceProject([{ id: 'r', room: hall() }], options) as [
    ReturnType<typeof autoPlaceProject>[number],
  ]
  const point = proposals[0]!
  const light = ceiling[0]!

  it('adds the chosen points and lights once, and tells why not the others', () => {
    const room = hall([{ type: 'window', offset: 100 }])
    // Each id comes twice, so the second one meets a point that the first has just added. The last
    // id matches no proposal. Skipped ones are reported in the order of the ids.
    const ids = [point.id, light.id, point.id, light.id, 'np-gone']
    const result = applyProposals(room, proposals, ids, ceiling)
    expect(result).toEqual({
      room: { ...room, elements: [...room.elements!, point.element], ceiling: [light.light] },
      applied: [point.id, light.id],
      skipped: [
        { id: point.id, reason: 'Точка уже стоит' },
        { id: light.id, reason: 'Светильник уже стоит' },
        { id: 'np-gone', reason: 'Комната изменилась — обновите показ и выберите точки заново' },
      ],
    })
  })

  it('leaves alone what gets nothing', () => {
    const bare = { ...hall(), walls: [] }
    const none = applyProposals(bare, proposals, [point.id, light.id], ceiling)
    // The same object, not an equal copy, when nothing was applied.
    expect(none.room).toBe(bare)
    expect(none.skipped.map(({ reason }) => reason)).toEqual([
      'Стены больше нет',
      'Стены больше нет',
    ])

    const room = hall()
    // A ceiling light alone leaves the list of wall elements as the very same array.
    expect(applyProposals(room, proposals, [light.id], ceiling).room.elements).toBe(room.elements)
  })
})
