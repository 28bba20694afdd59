import { describe, expect, it } from 'vitest'
import { defaultRoomFinish } from '../../estimate/finishes.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import type { RoomFinish } from '../../records/finishes.ts'
import type { Room } from '../../records/room.ts'
import { roomOf } from '../../room/test-rooms.ts'
import { cornerLine } from './corner-line.ts'

const LENGTHS = [4000, 3000, 4000, 3000]

function trued(
  angles: readonly (number | undefined)[],
  { cement = false, ...finish }: Partial<RoomFinish> & { cement?: boolean } = {},
  height: Pick<Room, 'ceilingHeight'> = { ceilingHeight: 2700 },
) {
  const { ceilingHeight: _, ...unmeasured } = roomOf(LENGTHS, { angles })
  const room = { ...unmeasured, ...height }
  const whole = defaultRoomFinish(room, 'standard', SEGMENT_PRESETS.standard)
  const warnings: string[] = []
  return { line: cornerLine(room, { ...whole, ...finish }, cement, warnings), warnings }
}

describe('cornerLine', () => {
  it('takes the usual plaster for corners that nobody measured', () => {
    expect(trued([]).line).toMatchObject({
      quantity: 10.8,
      basis: '4 угла по высоте: 10,8 м',
      note: 'Углы не измерены — 25 кг гипса на п.м',
      op: { materials: [{ material: { key: 'gypsum_plaster' }, perUnit: 25 }] },
    })
    expect(trued([], { cement: true }).line?.note).toBe(
      'Углы не измерены — 50 кг цементной штукатурки на п.м',
    )
  })

  it('trues the corners where the chosen walls start', () => {
    expect(trued([], { corners90At: ['w1', 'w3'] }).line?.basis).toBe(
      '2 угла из 4 (стены 1–2, 3–4) по высоте: 5,4 м',
    )
    expect(trued([], { corners90At: ['elsewhere'] }).line).toBeNull()
  })

  it.each([
    [[90, 90, 90, 90], 'Углы по замерам прямые — смеси сверх штукатурки не нужно'],
    // The angle after the first wall is that of the second corner.
    [[90], 'По замерам: угол 2 прямой, углы 1, 3, 4 не измерены; 18,8 кг гипса на п.м'],
    [[90, 90, 90], 'По замерам: углы 2, 3, 4 прямые, угол 1 не измерен; 6,3 кг гипса на п.м'],
    [
      [88],
      expect.stringMatching(
        /^По замерам: угол 2 — 88° \(слой до \d+ мм\); [\d,]+ кг гипса на п.м$/,
      ),
    ],
  ])('of angles %j it says what is measured and what is not', (angles, note) => {
    expect(trued(angles).line?.note).toEqual(note)
  })

  it('warns of a thick layer, and of a height that is missing', () => {
    expect(trued([88]).warnings).toEqual([
      'Зал, угол 2: слой у края до 105 мм — понадобится сетка и работа в 2 этапа',
    ])
    expect(trued([], {}, {})).toEqual({
      line: null,
      warnings: ['Зал: нет высоты потолка — углы 90° не посчитаны'],
    })
  })
})
