// The columns of the water scheme: one for each outlet of a fixture, gathered by cold water, hot water
// and sewer, with the outputs that manifolds keep in reserve.

import type { WaterCabinet } from '../../../design/cabinet-contents/cabinet.ts'
import type { BranchOutlet, FixtureBranch } from '../../../design/plumbing/branches.ts'
import { PIPE_LABELS } from '../../../design/plumbing/branches.ts'
import type { WaterInletNode } from '../../../design/plumbing/inlet.ts'
import type { PlumbingScheme } from '../../../design/plumbing/scheme.ts'
import { sum } from '../../../room/lists.ts'
import type { PipeSystem } from '../../base/pipe-systems.ts'
import { glyphSafe } from '../../base/text.ts'

/** A scheme whose water may also enter through a plain node without a cabinet. */
export interface DrawnScheme extends Omit<PlumbingScheme, 'inlet'> {
  inlet: Omit<WaterInletNode, 'cabinet'> & { cabinet?: WaterCabinet }
}

/** An output in reserve has neither branch nor outlet. */
export interface SchemeColumn {
  sys: PipeSystem
  branch: FixtureBranch | null
  outlet: BranchOutlet | null
}

export interface SchemeSection {
  sys: PipeSystem
  cols: readonly SchemeColumn[]
}

/** A section with its edges on the sheet. */
export interface PlacedSection extends SchemeSection {
  x0: number
  x1: number
  /** From one column to the next. */
  pitch: number
}

const SYSTEMS: readonly PipeSystem[] = ['cold', 'hot', 'sewer']

export function schemeColumns(
  scheme: Pick<DrawnScheme, 'branches' | 'system' | 'manifolds'>,
): SchemeSection[] {
  const sections = SYSTEMS.map((sys) => {
    const cols = scheme.branches.flatMap((branch) =>
      branch.outlets
        .filter(({ role }) => role === sys)
        .map((outlet): SchemeColumn => ({ sys, branch, outlet })),
    )
    return { sys, cols: [...cols, ...reserveColumns(scheme, sys, cols.length)] }
  })
  return sections.filter(({ cols }) => cols.length > 0)
}

function reserveColumns(
  { system, manifolds }: Pick<DrawnScheme, 'system' | 'manifolds'>,
  sys: PipeSystem,
  taken: number,
): SchemeColumn[] {
  const manifold = manifolds.find(({ water }) => water === sys)
  if (taken === 0 || system === 'tee' || !manifold) return []
  const free = Math.max(0, manifold.size - taken)
  return Array.from({ length: free }, () => ({ sys, branch: null, outlet: null }))
}

const AREA = { left: 73, width: 332 }
const SECTION_GAP = 8
const MAX_PITCH = 17

/** From left to right over the width of the sheet. */
export function placeSections(sections: readonly SchemeSection[]): PlacedSection[] {
  const columns = Math.max(1, sum(sections.map(({ cols }) => cols.length)))
  const gaps = SECTION_GAP * Math.max(0, sections.length - 1)
  const pitch = Math.min(MAX_PITCH, (AREA.width - gaps) / columns)
  let x = AREA.left
  return sections.map((section) => {
    const x0 = x
    const x1 = x0 + pitch * section.cols.length
    x = x1 + SECTION_GAP
    return { ...section, x0, x1, pitch }
  })
}

/** The axis of a section's column, counted from 0. */
export function columnX({ x0, pitch }: PlacedSection, index: number): number {
  return x0 + pitch * (index + 0.5)
}

/** «ППР 20», «PEX 16», «ПП d50» */
export function pipeShort({
  role,
  diameter,
  pipe,
}: Pick<BranchOutlet, 'role' | 'diameter' | 'pipe'>): string {
  return role === 'sewer' ? `ПП d${diameter}` : glyphSafe(PIPE_LABELS[pipe])
}
