/*
 * Runs whole rooms through the room analysis and looks only at its overlap issues. Small builders
 * put elements on a wall at a given offset, `hall` makes a room of them, and two tables state
 * which combinations raise a warning and which stay silent. Ids follow the order of the elements,
 * so `e1` is the second one passed, and reordering a case changes the id it must expect.
 */
import { describe, expect, it } from 'vitest'
import { analyzeRoom } from './analysis.ts'
import { hall } from './test-rooms.ts'

/**
 * `& object` drops undefined from the parameter's type, since `hall` can also be called without
 * elements.
 */
type Elements = Parameters<typeof hall>[0] & object

const overlapsIn = (...elements: Elements) =>
  analyzeRoom(hall(elements)).issues.filter(({ code }) => code === 'elements_overlap')

/**
 * Spans 800 to 2200 mm above the floor, so 800 is the sill height in the messages below. Whatever
 * is in `fields` replaces these defaults.
 */
const windowAt = (offset: number, fields = {}) =>
  ({ type: 'window', offset, width: 1000, height: 1400, elevation: 800, ...fields }) as const
const radiatorAt = (offset: number, fields = {}) =>
  ({
    type: 'radiator',
    offset,
    width: 800,
    height: 500,
    elevation: 100,
    radiatorWork: 'new',
    ...fields,
  }) as const
const sinkAt = (offset: number, fields = {}) => ({ type: 'plumbing', offset, ...fields }) as const
const onPhoto = { source: { kind: 'photo_ai' } } as const

describe('elements that run into each other', () => {
  it.each<[string, Elements, object]>([
    [
      'two windows',
      [windowAt(0), windowAt(989)],
      {
        elementId: 'e1',
        message:
          'Зал, стена 1: окно и окно накладываются друг на друга. Проверь расстояния от угла.',
      },
    ],
    [
      'a sink in a window',
      [windowAt(0), sinkAt(500, { elevation: 1000 })],
      {
        elementId: 'e1',
        field: 'elevation',
        data: { sillMm: 800 },
        message:
          'Зал, стена 1: раковина попадает в окно — выводы выше подоконника (800 мм от пола). Проверь высоту выводов и расстояние от угла до центра.',
      },
    ],
    [
      'a sink in a door',
      [{ type: 'door', offset: 0, width: 800, height: 2000 }, sinkAt(500)],
      {
        field: 'offset',
        message: 'Зал, стена 1: раковина попадает в дверь. Проверь расстояние от угла до центра.',
      },
    ],
    [
      'a radiator above the sill',
      [windowAt(0), radiatorAt(0, { elevation: 311 })],
      {
        field: 'height',
        data: { topMm: 811, sillMm: 800 },
        message:
          'Зал, стена 1: верх радиатора выше подоконника — 811 мм от пола, подоконник 800 мм. Проверь высоту радиатора и от пола до низа.',
      },
    ],
    [
      'the same with a typical height',
      [windowAt(0), radiatorAt(0, { elevation: 300, height: undefined })],
      { field: 'elevation', data: { topMm: 880, sillMm: 800 } },
    ],
    [
      'a radiator over a sink',
      [sinkAt(500), radiatorAt(0)],
      {
        elementId: 'e1',
        message: 'Зал, стена 1: радиатор и раковина накладываются. Проверь расстояния от угла.',
      },
    ],
    [
      'two radiators',
      [radiatorAt(0), radiatorAt(700)],
      {
        elementId: 'e1',
        message:
          'Зал, стена 1: два радиатора накладываются друг на друга. Проверь расстояния от угла и ширину.',
      },
    ],
  ])('%s', (_, elements, issue) => {
    // `toMatchObject` ignores extra fields of an issue but not extra issues: the array lengths
    // must agree, so a second overlap fails the case.
    expect(overlapsIn(...elements)).toMatchObject([{ severity: 'warning', wallId: 'w0', ...issue }])
  })

  // Two cases sit one millimetre from a reported one: windows at 0 and 990 share 10 mm, at 989
  // they share 11; a radiator from 310 tops out at 810, just 10 above the sill.
  it.each<[string, Elements]>([
    ['windows that share 10 mm', [windowAt(0), windowAt(990)]],
    ['windows of two walls', [windowAt(0), windowAt(0, { wallId: 'w1' })]],
    ['a radiator 10 mm above the sill', [windowAt(0), radiatorAt(0, { elevation: 310 })]],
    [
      'a radiator whose place nobody measured',
      [sinkAt(2000), radiatorAt(0, { offset: undefined })],
    ],
    ['a door without a width', [windowAt(0), { type: 'door', offset: 0, height: 2000 }]],
    [
      'a sink in a window that only a photo shows',
      [windowAt(0, onPhoto), sinkAt(500, { elevation: 1000 })],
    ],
    ['a radiator that only a photo shows', [radiatorAt(0), radiatorAt(0, onPhoto)]],
  ])('nothing to ask: %s', (_, elements) => {
    expect(overlapsIn(...elements)).toEqual([])
  })

  it('reports each pair of three fixtures about the later one', () => {
    // All three hit one another, so the pairs are e0-e1, e0-e2 and e1-e2, and each issue carries
    // the id of the second.
    const ids = overlapsIn(sinkAt(500), sinkAt(510), sinkAt(520)).map(({ elementId }) => elementId)
    expect(ids).toEqual(['e1', 'e2', 'e2'])
  })
})
