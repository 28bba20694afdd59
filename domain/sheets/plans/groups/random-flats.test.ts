// Over many flats, each cable and each label is where an electrician would take it for what it is.

import { describe, expect, it } from 'vitest'
import { randomFlat } from '../../../design/wiring/test-flats.ts'
import { resolvePresets } from '../../../estimate/own-presets.ts'
import { buildTechPlan } from '../../../techplan/tech-plan.ts'
import { legibilityFaults } from '../../base/test-legibility.ts'
import { groupsLightPlanSheet, groupsPowerPlanSheet } from './group-sheet.ts'
import { cableFaults } from './test-cables.ts'

const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }

// In an elite flat each socket has its own cable from the panel: dozens run side by side.
describe.each([
  ['light', 'standard', groupsLightPlanSheet],
  ['power', 'standard', groupsPowerPlanSheet],
  ['power', 'elite', groupsPowerPlanSheet],
] as const)('the %s sheet of %s flats misleads nobody', (_, segment, groupsSheet) => {
  it.each([0, 10, 20, 30])('from flat %i on', (first) => {
    const faults = Array.from({ length: 10 }, (_, i) => {
      const seed = first + i
      const { rooms } = randomFlat(seed)
      const plan = buildTechPlan(rooms, { segment, rooms: {} }, resolvePresets(null), null)
      const { sheet, wiring } = groupsSheet(rooms, plan, frame)
      const hasColumn = sheet.texts.some(({ text }) => text.startsWith('У щита ЩР — столбец'))
      const found = [
        ...legibilityFaults(sheet),
        ...(wiring ? cableFaults(sheet, wiring) : []),
        ...(hasColumn || segment === 'elite' ? [] : ['no column names the cables at the panel']),
      ]
      return found.map((fault) => `${seed}: ${fault}`)
    })
    expect(faults.flat()).toEqual([])
  })
})
