import type { CeilingLight, Room, WallElement } from '@crew/domain/records/room'
import { analyzeRoom } from '@crew/domain/room/analysis'
import { describe, expect, it } from 'vitest'
import {
  confirmAllTitle,
  confirmLights,
  confirmPoints,
  uncheckedAll,
  uncheckedIssue,
  uncheckedLights,
  uncheckedPoints,
  uncheckedText,
  uncheckedTitle,
  withUncheckedPoints,
} from './unchecked'

const norm = { kind: 'norm_auto' } as const
const design = { kind: 'design_ai' } as const

function socket(id: string, more: Partial<WallElement> = {}): WallElement {
  return { id, type: 'socket', wallId: 'a', offset: 500, source: norm, ...more }
}

const room: Room = {
  id: 'room',
  name: 'Кухня',
  walls: ['a', 'b', 'c', 'd'].map((id) => ({ id, length: 3000 })),
  elements: [
    socket('1'),
    socket('2', { wallId: 'b' }),
    socket('seen', { confirmed: true }),
    socket('photo', { source: { kind: 'photo_ai' } }),
    socket('measured', { source: undefined }),
    socket('lost', { wallId: 'gone' }),
  ],
  ceiling: [{ id: 'lamp', kind: 'spot', wallId: 'a', offset: 900, distance: 900, source: norm }],
}

const ids = (points: readonly { id: string }[]) => points.map(({ id }) => id)

describe('unchecked points', () => {
  it('are those that were placed for the crew on walls that exist', () => {
    expect(ids(uncheckedPoints(room))).toEqual(['1', '2'])
    expect(ids(uncheckedAll(room))).toEqual(['1', '2', 'lamp'])
  })

  it('of one wall are confirmed without the ceiling, those of the room with it', () => {
    const wall = confirmPoints(room, 'a')
    expect(ids(uncheckedAll(wall))).toEqual(['2', 'lamp'])
    const all = confirmPoints(wall)
    expect(uncheckedAll(all)).toEqual([])
    expect(confirmPoints(all)).toBe(all)
    expect(confirmPoints(all, 'a')).toBe(all)
    expect(all.elements?.filter(({ confirmed }) => confirmed).map(({ id }) => id)).toEqual([
      '1',
      '2',
      'seen',
    ])
  })

  it('are the last question of the room', () => {
    const analysis = analyzeRoom(room)
    const issues = withUncheckedPoints(analysis, room).issues
    expect(issues.slice(0, -1)).toEqual(analysis.issues)
    expect(issues.at(-1)).toEqual({
      code: 'points_unchecked',
      severity: 'warning',
      roomId: 'room',
      message:
        'Кухня: проверьте 3 точки — их расставили по нормам. Подтвердите, передвиньте или удалите: в смете они уже есть.',
    })
    const empty = { ...room, elements: [], ceiling: [] }
    expect(uncheckedIssue(empty)).toBeNull()
    expect(withUncheckedPoints(analysis, empty)).toBe(analysis)
  })

  it.each([
    [1, 'Проверьте 1 точку'],
    [2, 'Проверьте 2 точки'],
    [11, 'Проверьте 11 точек'],
    [21, 'Проверьте 21 точку'],
  ])('%i are counted in Russian', (n, text) => expect(uncheckedTitle(n)).toBe(text))

  it.each([
    [[norm], 'Подтвердить 1 точку, поставленную по нормам?', 'по нормам —'],
    [
      [design, design],
      'Подтвердить 2 точки, прочитанных из проекта дизайнера?',
      'по проекту дизайнера —',
    ],
    [
      [norm, design, norm, norm, norm],
      'Подтвердить 5 точек, поставленных по нормам и из проекта дизайнера?',
      'по нормам и по проекту дизайнера —',
    ],
  ])('say who placed them', (sources, title, origin) => {
    const points = sources.map((source, i) => socket(String(i), { source }))
    expect(confirmAllTitle(points)).toBe(title)
    expect(uncheckedText(points)).toContain(origin)
  })
})

it('lights are confirmed all at once, but none whose wall is gone', () => {
  const light: CeilingLight = {
    id: 's',
    kind: 'spot',
    wallId: 'a',
    offset: 900,
    distance: 700,
    source: norm,
  }
  const lost = { ...light, id: 'lost', wallId: 'gone' }
  const checked = { ...light, id: 'checked', confirmed: true }
  const lit: Room = {
    id: 'r',
    name: 'Кухня',
    walls: [{ id: 'a' }],
    ceiling: [light, lost, checked],
  }
  expect(uncheckedLights(lit)).toEqual([light])
  const confirmed = confirmLights(lit)
  expect(confirmed.ceiling).toEqual([{ ...light, confirmed: true }, lost, checked])
  expect(confirmLights(confirmed)).toBe(confirmed)
})
