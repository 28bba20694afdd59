import { describe, expect, it } from 'vitest'
import { type Box, randomFlat, roomAt } from '../../../design/wiring/test-flats.ts'
import { resolvePresets } from '../../../estimate/own-presets.ts'
import type { Room } from '../../../records/room.ts'
import { buildTechPlan } from '../../../techplan/tech-plan.ts'
import { lightingPlanSheet } from './lighting-sheet.ts'

const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }
const box: Box = [0, 0, 4000, 3000]
const lamp = { id: 'l', kind: 'spot', wallId: 'w0', offset: 1000, distance: 1000 } as const
const wallSwitch = { id: 's', type: 'switch', wallId: 'w0', offset: 200 } as const

/** All that the sheet of one living room says. */
const textOf = (fields: Partial<Room>) => {
  const rooms = [roomAt('r', box, { name: 'Гостиная', kind: 'living', ...fields })]
  const plan = buildTechPlan(rooms, null, resolvePresets(null), null)
  const { sheet } = lightingPlanSheet(rooms, plan, frame)
  return sheet.texts.map(({ text }) => text).join(' ')
}

describe('the sheet of lights', () => {
  it('counts by norm what has no place yet', () => {
    const text = textOf({})
    expect(text).toMatch(/ ×\d/)
    expect(text).toContain('Потолочный свет: число выводов по норме класса «Стандарт»')
    expect(text).toContain('на стенах не отмечены: Гостиная — 1.')
    expect(text).not.toContain('Ось привязки')
  })

  it('shows lights that have one, and how they are switched', () => {
    const text = textOf({ ceiling: [{ ...lamp, confirmed: false }], elements: [wallSwitch] })
    expect(text).not.toMatch(/ ×\d/)
    expect(text).toContain('Ось привязки светильников')
    expect(text).toContain('клавиша 1')
    expect(text).toContain('мастер проверяет на объекте')
    expect(text).not.toContain('Потолочный свет')
  })

  it('says heights only where they are unusual', () => {
    expect(textOf({ elements: [{ ...wallSwitch, elevation: 900 }] })).not.toContain('H=900 ')
    expect(textOf({ elements: [{ ...wallSwitch, elevation: 1000 }] })).toContain('H=1000')
  })

  it.each([12, 20, 23])(
    'draws the junction boxes of two groups side by side in flat %i',
    (seed) => {
      const { rooms } = randomFlat(seed)
      const plan = buildTechPlan(rooms, null, resolvePresets(null), null)
      const { svg } = lightingPlanSheet(rooms, plan, frame)
      const places = [...svg.matchAll(/data-el="jb:[^>]*>\s*<rect x="([\d.]+)" y="([\d.]+)"/g)]
      const corners = places.map(([, x, y]): [number, number] => [Number(x), Number(y)])
      expect(corners.length).toBeGreaterThan(1)
      const overlapping = corners.filter(([x, y], i) =>
        corners.some(([ox, oy], k) => k < i && Math.max(Math.abs(ox - x), Math.abs(oy - y)) < 2.2),
      )
      expect(overlapping).toEqual([])
    },
  )
})
