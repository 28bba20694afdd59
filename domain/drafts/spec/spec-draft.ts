// A flat's finishing and engineering as a proposal for its estimate, room by room, in the works and
// materials of the brigade's own catalog. What the flat needs becomes a priced line in these steps:
//
//   ../project-lines    a line for each operation: pipes to 5 outlets, two layers of putty on a wall
//   lines-as-priced     counted or divided as the price list does it: pipes to 2 fixtures
//   combined-works      the catalog work for each line, or one that has it in its price
//   floor-prices        measured by the floor, where that work is priced so
//   draft-ops           the line for the estimate, with its price and materials
//   same-lines          lines of one catalog work in one place become one
//   layer-prices        counted in layers, where the price is for one

import { finishSummary } from '../../estimate/finish-texts.ts'
import { effectiveRoomFinish, segmentOfRoom } from '../../estimate/finishes.ts'
import type { Segment } from '../../records/segments.ts'
import type { ProjectTechPlan } from '../../records/tech-plan.ts'
import { type ProjectTechLines, techLinesForProject } from '../project-lines.ts'
import { commonGroupSummary } from './common-summary.ts'
import type { SpecDraftOp } from './draft-op.ts'
import { type DraftContext, draftOps } from './draft-ops.ts'
import { countLayers } from './layer-prices.ts'
import { type NewWork, newWorks } from './new-works.ts'
import { priceChoices } from './price-choices.ts'
import { mergeSameLines } from './same-lines.ts'

export interface SpecDraftInput extends DraftContext {
  /** The project's technical-plan document. */
  techPlan?: ProjectTechPlan | null
}

export interface SpecDraftRoom {
  /** Null for the works of the whole flat. */
  roomId: string | null
  title: string
  segment: Segment
  finishSummary: string
  /** Nobody has chosen the finish yet. */
  isDefault: boolean
  ops: SpecDraftOp[]
}

export interface SpecDraft
  extends Pick<ProjectTechLines, 'electrical' | 'plumbing' | 'heating' | 'techPlan'> {
  /** The rooms in their order, then what belongs to none. */
  rooms: SpecDraftRoom[]
  newWorks: NewWork[]
  warnings: string[]
}

export function buildSpecDraft(input: SpecDraftInput): SpecDraft {
  const { rooms, spec, presets, catalog, techPlan: doc = null } = input
  const project = techLinesForProject(rooms, spec, presets, doc)
  const { electrical, plumbing, heating, techPlan } = project
  const priced = draftOps(project.lines, input)
  const ops = countLayers(mergeSameLines(priced))

  return {
    rooms: [...rooms.map((room) => roomGroup(room, input, ops)), ...commonGroup(input, ops)],
    newWorks: newWorks(ops, priceChoices(catalog).chooseMaterial),
    warnings: [
      ...[project, electrical, plumbing, heating].flatMap(({ warnings }) => warnings),
      ...techPlanWarnings(techPlan),
    ],
    electrical,
    plumbing,
    heating,
    techPlan,
  }
}

/** What an estimate should say of the technical plan; the plan's own warnings stand beside it. */
function techPlanWarnings({ unconfirmed, plumbing }: ProjectTechLines['techPlan']): string[] {
  const warnings: string[] = []
  if (unconfirmed > 0) {
    const source = 'авторасстановка или проект дизайнера'
    warnings.push(
      `Непроверенных точек ${unconfirmed} (${source}) — в смете они уже есть, мастер проверит на объекте`,
    )
  }
  if (plumbing?.inlet.leak?.sensors === 0) {
    warnings.push(
      'Защита от протечек без датчиков — расставьте датчики на странице «Технический план»',
    )
  }
  return warnings
}

function roomGroup(
  projectRoom: DraftContext['rooms'][number],
  { spec, presets }: DraftContext,
  ops: readonly SpecDraftOp[],
): SpecDraftRoom {
  const { finish, segment, isDefault } = effectiveRoomFinish(spec, projectRoom, presets)
  return {
    roomId: projectRoom.id,
    title: projectRoom.room.name,
    segment,
    finishSummary: finishSummary(finish),
    isDefault,
    ops: ops.filter(({ roomId }) => roomId === projectRoom.id),
  }
}

/** The works of the whole flat, if there are any. */
function commonGroup({ spec }: DraftContext, ops: readonly SpecDraftOp[]): SpecDraftRoom[] {
  const common = ops.filter(({ roomId }) => roomId === null)
  if (common.length === 0) return []
  return [
    {
      roomId: null,
      title: 'Общее',
      segment: segmentOfRoom(spec, null),
      finishSummary: commonGroupSummary(common),
      isDefault: spec === null,
      ops: common,
    },
  ]
}
