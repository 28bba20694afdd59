// Tells apart works of one name in one room: by surface, wall, unit or estimate, and when nothing
// differs by a number.

import { normalizeUnit } from '../../estimate/units.ts'
import { foldName } from '../../language/stems.ts'
import type { QuantityFormula } from '../../records/estimates.ts'
import type { ProjectWork, ReportItem } from '../../records/reports.ts'
import { groupBy } from '../../room/lists.ts'
import type { ReportDictationRoom } from './rooms.ts'

type LabelledRoom = Pick<ReportDictationRoom, 'id' | 'wallIds'>

/** What each quantity measures, as people call it. */
export const FORMULA_SURFACE_LABELS: Record<QuantityFormula, string> = {
  wall_area_net: 'стены',
  wall_area_gross: 'стены',
  floor_area: 'пол',
  ceiling_area: 'потолок',
  plinth_length: 'плинтус',
  perimeter: 'периметр',
  opening_slopes_length: 'откосы',
  element_count: '',
}

/** Line id to label, for every work. */
export function workLabels(
  works: readonly ProjectWork[],
  rooms: readonly LabelledRoom[] = [],
): Map<string, string> {
  const suffixes = workSuffixes(works, rooms)
  return new Map(
    works.map(({ lineId, name }) => [lineId, withWorkSuffix(name, suffixes.get(lineId))]),
  )
}

/** Line id to suffix, for the works that share their name with another of their room. */
export function workSuffixes(
  works: readonly ProjectWork[],
  rooms: readonly LabelledRoom[] = [],
): Map<string, string> {
  const groups = groupBy(works, ({ name, roomId }) => JSON.stringify([foldName(name), roomId]))
  const suffixes = new Map<string, string>()
  for (const group of groups.values()) {
    if (group.length < 2) continue
    groupSuffixes(group, rooms).forEach((suffix, index) => {
      const work = group[index]
      if (work && suffix) suffixes.set(work.lineId, suffix)
    })
  }
  return suffixes
}

function groupSuffixes(group: readonly ProjectWork[], rooms: readonly LabelledRoom[]): string[] {
  const features: ((work: ProjectWork) => string)[] = [
    ({ formula }) => (formula ? FORMULA_SURFACE_LABELS[formula] : ''),
    (work) => wallLabel(work, rooms),
    ({ unit }) => normalizeUnit(unit),
    ({ estimateTitle }) => estimateTitle.trim(),
  ]
  const parts: string[][] = group.map(() => [])
  const joined = () => parts.map((part) => part.join(', '))
  const isToldApart = () => new Set(joined()).size === group.length

  for (const feature of features) {
    if (isToldApart()) break

    const values = group.map(feature)
    if (new Set(values).size < 2) continue
    values.forEach((value, index) => {
      if (value) parts[index]?.push(value)
    })
  }
  if (!isToldApart()) {
    parts.forEach((part, index) => {
      part.push(`вариант ${index + 1}`)
    })
  }
  return joined()
}

function wallLabel({ roomId, wallId }: ProjectWork, rooms: readonly LabelledRoom[]): string {
  const wallIds = rooms.find(({ id }) => id === roomId)?.wallIds ?? []
  const index = wallId === null ? -1 : wallIds.indexOf(wallId)
  return index < 0 ? '' : `стена ${index + 1}`
}

export function withWorkSuffix(name: string, suffix?: string): string {
  return suffix ? `${name.trim()} — ${suffix}` : name.trim()
}

/** The label of an item of a stored report. */
export function reportItemLabel(
  { lineId, name }: Pick<ReportItem, 'lineId' | 'name'>,
  suffixes: ReadonlyMap<string, string>,
): string {
  return withWorkSuffix(name, lineId === null ? undefined : suffixes.get(lineId))
}
