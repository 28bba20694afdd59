import { describe, expect, it } from 'vitest'
import type { WallElement } from '../records/room.ts'
import { hall } from '../room/test-rooms.ts'
import { gasClearanceIssues, gasDistance, gasSpots } from './gas-clearance.ts'

type Fields = Partial<WallElement> & Pick<WallElement, 'type'>

/** A pipe of 32 mm, its middle 1016 mm from the wall's start. */
const pipe = { type: 'riser', medium: 'gas', offset: 1000 } as const

function issuesOf(...elements: Fields[]) {
  return gasClearanceIssues([{ id: 'p', room: hall(elements, { id: 'm', name: 'Кухня' }) }])
}

/** A socket this far along the pipe's own wall; its frame is 80 wide. */
function socketAt(offset: number, fields: Partial<WallElement> = {}): Fields {
  return { type: 'socket', offset, ...fields }
}

describe('gasClearanceIssues', () => {
  it('names a socket that is too near', () => {
    const [issue, ...others] = issuesOf(pipe, socketAt(1300), socketAt(3000))
    expect(others).toEqual([])
    expect(issue).toEqual({
      roomId: 'p',
      elementId: 'e1',
      wallId: 'w0',
      wallNo: 1,
      distanceMm: 228,
      text: 'Кухня: розетка на стене 1 — 230 мм от газовой трубы; нужно не меньше 0,5 м (ПУЭ 7.1.50) — перенесите',
    })
  })

  it.each([
    ['a switch', { type: 'switch', offset: 1200 }, 'выключатель'],
    ['an outlet of a line', socketAt(1200, { dedicatedLine: 'hood' }), 'вывод линии'],
  ] as const)('calls %s by its name', (_, element, name) => {
    expect(issuesOf(pipe, element)[0]?.text).toContain(`Кухня: ${name} на стене 1 — `)
  })

  it('passes a frame at exactly the clearance, however the room is fitted', () => {
    // The pipe's middle lies 16 mm off the wall: √(x² + 16²) − 16 − 40 = 500.
    const offset = 1016 + Math.sqrt(556 ** 2 - 16 ** 2)
    expect(issuesOf(pipe, socketAt(offset))).toEqual([])
    expect(issuesOf(pipe, socketAt(offset - 2))[0]).toMatchObject({ distanceMm: 498 })
  })

  it('measures round a corner and past the ends of the pipe', () => {
    const short = { ...pipe, height: 1000 }
    // 200 mm beside the pipe and 300 mm above its top.
    const aside = { type: 'switch', offset: 1016 + Math.sqrt(256 ** 2 - 16 ** 2) } as const
    expect(issuesOf(short, { ...aside, elevation: 1340 })[0]?.distanceMm).toBe(361)
    expect(issuesOf(short, { ...aside, elevation: 1600 })).toEqual([])

    const atCorner = { ...pipe, offset: 3900 }
    expect(issuesOf(atCorner, { type: 'socket', wallId: 'w1', offset: 300 })).toHaveLength(1)
  })

  it('counts a pipe from a photo only once it is confirmed, and every socket', () => {
    const source = { kind: 'photo_ai' } as const
    expect(issuesOf({ ...pipe, source }, socketAt(1300))).toEqual([])
    expect(issuesOf({ ...pipe, source, confirmed: true }, socketAt(1300))).toHaveLength(1)
    expect(issuesOf(pipe, socketAt(1300, { source }))).toHaveLength(1)
  })

  it('gives 0 for a frame over the pipe', () => {
    expect(issuesOf(pipe, socketAt(1016))[0]).toMatchObject({
      distanceMm: 0,
      text: expect.stringContaining(' — 0 мм от '),
    })
  })
})

it('has no distance to a pipe where there is none', () => {
  const wall = { start: { x: 0, y: 0 }, dir: { x: 1, y: 0 }, normal: { x: 0, y: 1 } }
  expect(gasSpots([])).toEqual([])
  expect(gasDistance([], wall, 500, 40, 260, 340)).toBeNull()
})
