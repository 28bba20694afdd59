// Names the cables of a sheet when everything else is drawn: those that leave the panel in a column at the
// panel, those that run side by side on leaders, and those that run alone on the cable itself.

import { groupBy } from '../../../room/lists.ts'
import type { Sheet } from '../../base/sheet.ts'
import type { DrawContext } from '../theme.ts'
import { labelBundles } from './bundle-labels.ts'
import { type Cable, leavesPanel } from './cables.ts'
import type { WiringDrawing } from './drawing.ts'
import { LabelField } from './label-field.ts'
import { labelLoneCables } from './lane-labels.ts'
import { brand, groupInk, panelRowLabel } from './net-groups.ts'
import { type ColumnRow, panelColumn } from './panel-column.ts'
import type { WiringPlan } from './runs.ts'

/** Draws the labels, and adds those on leaders to the drawing's own list. */
export function labelWiring(
  sheet: Sheet,
  plan: Pick<WiringPlan, 'groups'>,
  wiring: WiringDrawing,
  context: DrawContext,
): void {
  const { cables, panel, leaders } = wiring
  const field = new LabelField(sheet, wiring, context)
  const fromPanel = cables.filter(leavesPanel)
  const rows = columnRows(plan, fromPanel)
  // A long column finds room more easily with one row for each group.
  const columns = [rows, counted(rows)].filter((some, i) => i === 0 || some.length < rows.length)
  const hasColumn = panel !== null && columns.some((some) => panelColumn(field, panel, some))
  if (hasColumn) context.used.add('wire-panel')

  leaders.push(...labelBundles(field, wiring, hasColumn ? fromPanel : []))
  if (leaders.length > 0) context.used.add('wire-leader')
  labelLoneCables(field, plan, wiring)
}

/** In the order of the groups. */
function columnRows({ groups }: Pick<WiringPlan, 'groups'>, cables: readonly Cable[]): ColumnRow[] {
  const inOrder = cables.toSorted(
    (a, b) => (a.number ?? 0) - (b.number ?? 0) || a.id.localeCompare(b.id),
  )
  return inOrder.map(({ number, cable }) => {
    const group = groups.find((other) => other.number === number)
    return { text: group ? panelRowLabel(group) : brand(cable), color: groupInk(number) }
  })
}

/** Cables of one group in one row, as labels on leaders count them: "4каб. ВВГнг-LS 3×2,5, гр.1". */
function counted(rows: readonly ColumnRow[]): ColumnRow[] {
  return [...groupBy(rows, ({ text }) => text).values()].map(([row, ...others]) =>
    others.length > 0 ? { ...row, text: `${others.length + 1}каб. ${row.text}` } : row,
  )
}
