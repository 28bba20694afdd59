// The whole set of sheets of sample flats, as people get it: bare rooms with their fixtures, in which all
// electrical points are placed by norms.

import { SEGMENT_PRESETS } from '../domain/estimate/segment-presets.ts'
import type { ElementType } from '../domain/records/room.ts'
import type { Segment } from '../domain/records/segments.ts'
import { techPlanSheets } from '../domain/sheets/documents/sheet-set.ts'
import type { SheetRoom } from '../domain/sheets/plans/flat-blocks.ts'
import { applyProposals } from '../domain/techplan/placement/apply.ts'
import { autoPlaceProject } from '../domain/techplan/placement/project.ts'
import { buildTechPlan } from '../domain/techplan/tech-plan.ts'
import { sampleEstimate } from './sample-estimate.ts'
import { SAMPLE_FLATS, type SampleFlat } from './sample-flats.ts'

export interface SampleSet {
  /** In the set's order; their names are those of files, such as "three-rooms-05-plumbing-scheme". */
  sheets: readonly { name: string; svg: string }[]
  /** The priced draft of the estimate, as text. */
  estimate: string
}

const FLATS: Readonly<Record<string, Segment>> = {
  studio: 'economy',
  'three-rooms': 'standard',
  flat: 'elite',
}

const BY_NORMS: readonly ElementType[] = ['socket', 'switch', 'light', 'lowvoltage', 'led']

export function sampleSetNames(): string[] {
  return Object.keys(FLATS)
}

export function sampleSet(name: string): SampleSet {
  const flat = SAMPLE_FLATS.find((flat) => flat.name === name)
  const segment = FLATS[name]
  if (!flat || !segment) throw new Error(`No sample flat is called ${name}.`)

  const spec = { segment, rooms: {} }
  const rooms = placedByNorms(flat, segment)
  const plan = buildTechPlan(rooms, spec, SEGMENT_PRESETS, flat.doc)
  const sheets = techPlanSheets({
    project: { name: 'Квартира Ивановых', address: 'г. Казань, ул. Садовая, д. 12, кв. 5' },
    brigade: { name: 'Бригада Ивана Петрова' },
    date: '12.05.2026',
    plan,
    rooms,
  })
  return {
    sheets: sheets.map(({ key, svg }, i) => {
      const number = String(i + 1).padStart(2, '0')
      return { name: `${name}-${number}-${key.replaceAll(':', '-')}`, svg }
    }),
    estimate: sampleEstimate(rooms, spec, flat.doc),
  }
}

function placedByNorms({ rooms, doc }: SampleFlat, segment: Segment): SheetRoom[] {
  const bare = rooms.map(({ id, room }) => {
    const elements = room.elements?.filter(({ type }) => !BY_NORMS.includes(type))
    return { id, room: { ...room, elements, ceiling: [] } }
  })
  const spec = { segment, rooms: {} }
  const options = { spec, presets: SEGMENT_PRESETS, techPlan: doc }
  return autoPlaceProject(bare, options).map(({ proposals, ceiling }, i) => {
    const { id, room } = bare[i]!
    const ids = [...proposals, ...ceiling].map((proposal) => proposal.id)
    return { id, room: applyProposals(room, proposals, ids, ceiling).room }
  })
}
