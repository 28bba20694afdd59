// The two sheets of circuit groups: one for light, one for sockets and appliances.

import type { TechPlan } from '../../../techplan/tech-plan.ts'
import type { SheetFrame } from '../../base/frames.ts'
import type { SheetRoom } from '../flat-blocks.ts'
import { type PlanSheetInfo, type PlanSheetResult, planSheet } from '../plan-sheet.ts'
import type { PlanTable } from '../right-column.ts'
import type { WiringDrawing } from '../wiring/drawing.ts'
import { type Net, netGroups } from '../wiring/net-groups.ts'
import { groupLegend } from './group-legend.ts'
import { groupNotes } from './group-notes.ts'
import { breakerText, cableText, NET_SHEET_TITLES } from './group-texts.ts'
import { groupsTheme } from './group-theme.ts'

export interface NetPlanSheet extends PlanSheetResult {
  /** The drawn cables; null without any. */
  wiring: WiringDrawing | null
}

export function groupsLightPlanSheet(
  rooms: readonly SheetRoom[],
  plan: TechPlan,
  frame: SheetFrame,
): NetPlanSheet {
  return netPlanSheet(rooms, plan, frame, 'light')
}

export function groupsPowerPlanSheet(
  rooms: readonly SheetRoom[],
  plan: TechPlan,
  frame: SheetFrame,
): NetPlanSheet {
  return netPlanSheet(rooms, plan, frame, 'power')
}

function netPlanSheet(
  rooms: readonly SheetRoom[],
  plan: TechPlan,
  frame: SheetFrame,
  net: Net,
): NetPlanSheet {
  const theme = groupsTheme(plan, net)
  const config = {
    title: NET_SHEET_TITLES[net],
    theme,
    legend: groupLegend(net),
    tables: () => [groupTable(plan, net)],
    notes: (info: PlanSheetInfo) => groupNotes(plan, net, info),
  }
  return { ...planSheet(rooms, config, frame), wiring: theme.wiring() }
}

function groupTable(plan: TechPlan, net: Net): PlanTable {
  return {
    title: 'Группы щита ЩР',
    columns: [
      { title: '№', width: 8, align: 'middle' },
      { title: 'Назначение', width: 47 },
      { title: 'Автомат', width: 17, align: 'middle' },
      { title: 'Кабель', width: 17, align: 'middle' },
    ],
    rows: netGroups(plan, net).map((group) => [
      `гр.${group.number}`,
      group.label,
      breakerText(group),
      cableText(group),
    ]),
  }
}
