// The whole set of a flat's technical plan: which sheets it has, their order and numbers, and each of
// them drawn. The general data comes first and lists all others with their scales, so it is drawn last.

import type { RoomAreas } from '../../design/loads.ts'
import { SEGMENT_LABELS } from '../../estimate/segments.ts'
import type { RiserMedium } from '../../records/room.ts'
import { analysisOf } from '../../room/analysis.ts'
import { ceilingLights } from '../../room/ceiling.ts'
import { acceptedElement } from '../../room/kinds.ts'
import { onInstallation } from '../../room/plumbing.ts'
import { computeQuantity } from '../../room/quantities.ts'
import type { TechPlan } from '../../techplan/tech-plan.ts'
import {
  CABINET_SHEET_KEY,
  CABINET_SHEET_TITLE,
  cabinetSheet,
  sheetCabinet,
} from '../base/cabinet/cabinet-sheet.ts'
import { elevationSheetTitle, planRoomElevations } from '../base/elevations/room-pages.ts'
import { roomElevationSheet } from '../base/elevations/room-sheets.ts'
import type { SheetFrame } from '../base/frames.ts'
import type { SheetRoom } from '../plans/flat-blocks.ts'
import { groupsLightPlanSheet, groupsPowerPlanSheet } from '../plans/groups/group-sheet.ts'
import { NET_SHEET_TITLES } from '../plans/groups/group-texts.ts'
import { lightingPlanSheet } from '../plans/lighting/lighting-sheet.ts'
import { hasLowVoltagePoints, lowVoltagePlanSheet } from '../plans/low-voltage.ts'
import { plumbingPlanSheet } from '../plans/plumbing/plumbing-sheet.ts'
import { socketPlanSheet } from '../plans/sockets.ts'
import { netGroups } from '../plans/wiring/net-groups.ts'
import type { RegisteredSheet } from './general/blocks.ts'
import { GENERAL_SHEET_TITLE, generalSheet } from './general/sheet.ts'
import { LOW_VOLTAGE_SHEET_TITLE, lowVoltageSheet } from './low-voltage/sheet.ts'
import { withNeighbourDoors } from './neighbour-doors.ts'
import { PANEL_SHEET_TITLE, panelSheet } from './panel/sheet.ts'
import { PLUMBING_SHEET_TITLE, plumbingSheet } from './plumbing/sheet.ts'
import { specPages } from './spec/pages.ts'
import { specRows } from './spec/rows.ts'
import { drawSpecSheet, specSheetTitle } from './spec/sheet.ts'

export interface TechPlanSheetsInput {
  project: { name: string; address?: string | null }
  /** That draws the set up. */
  brigade: { name: string }
  /** As it is printed. */
  date: string
  plan: TechPlan
  /** In the project's order, which numbers them. */
  rooms: readonly SheetRoom[]
}

export interface TechPlanSheet extends RegisteredSheet {
  /** The sheet as an SVG document. */
  svg: string
}

/** What the set consists of, in its order. */
export interface SheetRegister {
  sheets: readonly RegisteredSheet[]
}

export interface SheetBuilder {
  /** Unique in the set. */
  key: string
  title: string
  /** It needs the scales of all others. */
  last?: true
  render: (input: TechPlanSheetsInput, frame: SheetFrame, register: SheetRegister) => DrawnSheet
}

type DrawnSheet = Pick<TechPlanSheet, 'svg' | 'scale'>

const GROUP_SHEETS = { light: groupsLightPlanSheet, power: groupsPowerPlanSheet }

/** Of a sheet that shows nothing to scale. */
const NO_SCALE = '—'

/** All sheets in their order, the general data first. */
export function techPlanSheets(input: TechPlanSheetsInput): TechPlanSheet[] {
  const { project, brigade, date } = input
  const builders = sheetBuilders(input)
  const frame = {
    object: project.address || project.name,
    brigade: brigade.name,
    date,
    sheets: builders.length,
  }
  const drawn = new Map<SheetBuilder, DrawnSheet>()
  for (const isLast of [false, true]) {
    const sheets = builders.map((builder) => {
      const { key, title } = builder
      return { key, title, scale: drawn.get(builder)?.scale ?? NO_SCALE }
    })
    builders.forEach((builder, i) => {
      if ((builder.last ?? false) !== isLast) return
      drawn.set(builder, builder.render(input, { ...frame, sheetNo: i + 1 }, { sheets }))
    })
  }
  return builders.map((builder) => {
    const { svg, scale } = drawn.get(builder)!
    return { key: builder.key, title: builder.title, scale, svg }
  })
}

/** The sheets that this flat needs, not drawn yet. */
export function sheetBuilders(input: TechPlanSheetsInput): SheetBuilder[] {
  const { lowVoltage, plumbing } = input.plan
  return [
    {
      key: 'general',
      title: GENERAL_SHEET_TITLE,
      last: true,
      render: (_, frame, { sheets }) => unscaled(drawGeneral(input, frame, sheets)),
    },
    {
      key: 'sockets',
      title: 'План размещения розеток и электровыводов',
      render: ({ rooms }, frame) => socketPlanSheet(rooms, frame),
    },
    {
      key: 'lighting',
      title: 'План освещения и выключателей',
      render: ({ rooms, plan }, frame) => lightingPlanSheet(rooms, plan, frame),
    },
    ...(['light', 'power'] as const)
      .filter((net) => netGroups(input.plan, net).length > 0)
      .map((net) => ({
        key: `groups-${net}`,
        title: NET_SHEET_TITLES[net],
        render: ({ rooms, plan }: TechPlanSheetsInput, frame: SheetFrame) =>
          GROUP_SHEETS[net](rooms, plan, frame),
      })),
    {
      key: 'panel',
      title: PANEL_SHEET_TITLE,
      render: ({ plan, rooms }, frame) => {
        const { panel, groups, segment, wiring } = plan
        const areas = roomAreas(rooms)
        return unscaled(panelSheet({ panel, groups, segment, areas, wiring }, frame))
      },
    },
    ...optional(hasLowVoltagePoints(input.rooms) || null, () => ({
      key: 'lowvoltage-plan',
      title: 'Слаботочные сети. План',
      render: ({ rooms, plan }, frame) => lowVoltagePlanSheet(rooms, plan, frame),
    })),
    ...optional(lowVoltage, (lv) => ({
      key: 'lowvoltage-scheme',
      title: LOW_VOLTAGE_SHEET_TITLE,
      render: ({ rooms }, frame) => unscaled(lowVoltageSheet({ lv, rooms }, frame)),
    })),
    ...optional(plumbing, () => ({
      key: 'plumbing-plan',
      title: 'План размещения сантехнических выводов',
      render: ({ rooms, plan }, frame) => plumbingPlanSheet(rooms, plan, frame),
    })),
    ...optional(plumbing, (scheme) => ({
      key: 'plumbing-scheme',
      title: PLUMBING_SHEET_TITLE,
      render: ({ rooms }, frame) => unscaled(plumbingSheet({ scheme, rooms }, frame)),
    })),
    ...optional(sheetCabinet(input.plan), () => ({
      key: CABINET_SHEET_KEY,
      title: CABINET_SHEET_TITLE,
      render: (set, frame) => cabinetSheet(set, frame),
    })),
    ...specBuilders(input),
    ...withNeighbourDoors(input.rooms).flatMap(elevationBuilders),
  ]
}

/** The builder for a part that the flat has; none for one that it lacks. */
function optional<Part>(part: Part | null, build: (part: Part) => SheetBuilder): SheetBuilder[] {
  return part === null ? [] : [build(part)]
}

function unscaled(svg: string): DrawnSheet {
  return { svg, scale: NO_SCALE }
}

function specBuilders(input: TechPlanSheetsInput): SheetBuilder[] {
  const pages = specPages(specRows(input))
  return pages.map((rows, index): SheetBuilder => {
    const title = specSheetTitle(index)
    return {
      key: pageKey('spec', '-', index),
      title,
      render: (_, frame) => {
        const page = { index, count: pages.length }
        return unscaled(drawSpecSheet(rows, page, frame, title).toString())
      },
    }
  })
}

/** None for a room that is not measured. */
function elevationBuilders({ id, room }: SheetRoom): SheetBuilder[] {
  const elevations = planRoomElevations(room)
  const pages = elevations?.pages ?? []
  return pages.map(
    (_, index): SheetBuilder => ({
      key: pageKey(`elev:${id}`, ':', index),
      title: elevationSheetTitle(room, index, pages.length),
      render: (_, frame) => {
        const { svg, scale } = roomElevationSheet(elevations!, index, frame)
        return { svg, scale: `1:${scale}` }
      },
    }),
  )
}

/** "spec", "spec-2", "spec-3" */
function pageKey(key: string, separator: string, index: number): string {
  return index === 0 ? key : `${key}${separator}${index + 1}`
}

function drawGeneral(
  { project, plan, rooms }: TechPlanSheetsInput,
  frame: SheetFrame,
  sheets: SheetRegister['sheets'],
): string {
  const elements = rooms.flatMap(({ room }) => room.elements ?? [])
  const lights = rooms.flatMap(({ room }) => ceilingLights(room))
  const input = {
    sheets,
    plan,
    areas: roomAreas(rooms),
    ceilingKinds: [...new Set(lights.map(({ kind }) => kind))],
    riserMedia: riserMediaOf(rooms),
    installation: elements.some((element) => onInstallation(element) && acceptedElement(element)),
  }
  const segment = SEGMENT_LABELS[plan.segment]
  const designation = setDesignation(plan)
  return generalSheet(input, { ...frame, projectName: project.name, segment, designation })
}

/** Floor areas in m², without boxes and shafts, by project-room id; rooms without an outline have none. */
export function roomAreas(rooms: readonly SheetRoom[]): RoomAreas {
  return new Map(
    rooms.flatMap(({ id, room }) => {
      const query = { formula: 'floor_area', roomId: room.id } as const
      const { value } = computeQuantity(analysisOf(room), query)
      return value !== null && value > 0 ? [[id, value] as const] : []
    }),
  )
}

/** What the flat's risers carry, each once, in the order in which they are found. */
export function riserMediaOf(rooms: readonly SheetRoom[]): RiserMedium[] {
  const risers = rooms.flatMap(({ room }) =>
    (room.elements ?? []).filter((element) => element.type === 'riser' && acceptedElement(element)),
  )
  return [...new Set(risers.flatMap(({ medium }) => medium ?? []))]
}

/** «Технический план — ЭОМ, СС, ВК» */
export function setDesignation({
  lowVoltage,
  plumbing,
}: Pick<TechPlan, 'lowVoltage' | 'plumbing'>): string {
  const parts = ['ЭОМ', ...(lowVoltage ? ['СС'] : []), ...(plumbing ? ['ВК'] : [])]
  return `Технический план — ${parts.join(', ')}`
}
