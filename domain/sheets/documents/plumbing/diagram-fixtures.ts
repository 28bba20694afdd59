// The fixtures of the free-size water diagram: how they are grouped, and what stands in their boxes.

import type { FixtureBranch } from '../../../design/plumbing/branches.ts'
import { capitalize } from '../../../language/words.ts'
import { WATER_LABELS } from '../../../records/water-cabinet.ts'
import { groupBy } from '../../../room/lists.ts'
import { charactersIn, diagramTextWidth, wrapWords } from '../diagram-texts.ts'
import type { DrawnScheme } from './sections.ts'

/** Fixtures that share a heading: all of a flat with manifolds, else those of a room. */
export interface SchemeGroup {
  /** "collector", or the room's id. */
  key: string
  title: string
  /** Metres of the room's mains; null without one. */
  coldM: number | null
  hotM: number | null
  branches: readonly FixtureBranch[]
}

export function schemeGroups(
  scheme: Pick<DrawnScheme, 'system' | 'branches' | 'mains' | 'manifolds'>,
): SchemeGroup[] {
  const { system, branches, mains, manifolds } = scheme
  if (system === 'collector') {
    const sizes = manifolds.map(({ water, size }) => `${WATER_LABELS[water]} на ${size}`)
    const taken = manifolds.map(({ outputs }) => outputs)
    const title = `Коллектор: гребёнки ${sizes.join(', ')} (выходов занято ${taken.join(' и ')})`
    return [{ key: 'collector', title, coldM: null, hotM: null, branches }]
  }
  return [...groupBy(branches, ({ roomId }) => roomId)].map(([roomId, inRoom]) => {
    const main = mains.find((entry) => entry.roomId === roomId)
    return {
      key: roomId,
      title: `${inRoom[0].roomName}: тройники`,
      coldM: main?.coldM ?? null,
      hotM: main?.hotM ?? null,
      branches: inRoom,
    }
  })
}

const LABEL = { maxWidth: 420, margin: 16 }

/** «Раковина — Ванная, ст. 2»; a long one breaks behind its dash. */
export function fixtureLabelLines(name: string, roomName: string, wallNo: number): string[] {
  const fixture = `${capitalize(name)} —`
  const place = `${roomName}, ст. ${wallNo}`
  const label = `${fixture} ${place}`
  if (diagramTextWidth(label) + LABEL.margin <= LABEL.maxWidth) return [label]

  const limit = charactersIn(LABEL.maxWidth - LABEL.margin)
  return [...wrapWords(fixture, limit), ...wrapWords(place, limit)]
}

/** Of the boxes around all labels. */
export function boxWidth(labels: readonly (readonly string[])[]): number {
  const widths = labels.flat().map((line) => Math.ceil(diagramTextWidth(line)) + LABEL.margin)
  return Math.max(240, ...widths)
}
