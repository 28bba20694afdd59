// What the radiators of a flat cost: taking out, pipes, hanging, chases and one pressure test, as
// lines that an estimate prices.

import { SEGMENT_LABELS } from '../../estimate/segments.ts'
import {
  countedLine,
  type MaterialUse,
  materialUse,
  perPiece,
  type TechLine,
} from '../../estimate/tech-lines.ts'
import { formatNumberRu } from '../../language/words.ts'
import { RADIATOR_KINDS, radiatorWorkName, sectionsWord } from '../../room/fittings.ts'
import { groupBy, sum } from '../../room/lists.ts'
import { PIPE_LABELS } from '../plumbing/branches.ts'
import { PLUMBING_MATERIALS } from '../plumbing/materials.ts'
import { CHASE_NOTE, CHASE_PLASTER_KG, chasesText } from '../wall-chases.ts'
import { HEATING_MATERIALS } from './materials.ts'
import { HEATING_OPS } from './operations.ts'
import {
  HEATING_RESERVE,
  type HeatingPlan,
  installsRadiator,
  type PlacedRadiator,
  type RoomHeating,
  TYPICAL_RADIATOR_PIPE_M,
} from './plan.ts'
import { radiatorValves, valvesText } from './valves.ts'

const NOTE = 'По радиаторам на развёртках'

/** Of each kind of pipe: the pipe itself, and how many fittings a radiator takes. */
const PIPE_MATERIALS = {
  ppr20: { pipe: PLUMBING_MATERIALS.ppr20, fitting: PLUMBING_MATERIALS.pprFitting, fittings: 6 },
  pex16: { pipe: PLUMBING_MATERIALS.pex16, fitting: PLUMBING_MATERIALS.pexFitting, fittings: 4 },
}

/** Room by room, then what the flat has in common. */
export function heatingTechLines(plan: HeatingPlan): TechLine[] {
  return [
    ...plan.rooms.flatMap((room) => roomLines(room, plan.pipe)),
    ...chaseLine(plan),
    ...pressureLine(plan),
  ]
}

function roomLines(room: RoomHeating, pipe: HeatingPlan['pipe']): TechLine[] {
  const { roomId, radiators } = room
  const replaced = radiators.filter(({ work }) => work === 'replace')
  const installed = radiators.filter(installsRadiator)
  const hungBack = radiators.filter(({ work }) => work === 'reinstall')

  const lines: TechLine[] = []
  if (replaced.length > 0) {
    const basis = `Радиаторы на замену — ${replaced.length} (${wallsText(replaced)})`
    lines.push(countedLine(HEATING_OPS.demolition, roomId, replaced.length, basis, NOTE))
  }
  if (installed.length > 0) {
    lines.push(supplyLine(room, installed, pipe), installLine(roomId, installed))
  }
  if (hungBack.length > 0) {
    const basis = `Снять на время отделки и поставить обратно — ${hungBack.length} (${wallsText(hungBack)}); без подводки, уплотнения — в цене работы`
    lines.push(countedLine(HEATING_OPS.reinstall, roomId, hungBack.length, basis, NOTE))
  }
  return lines
}

function supplyLine(
  room: RoomHeating,
  installed: readonly PlacedRadiator[],
  pipe: HeatingPlan['pipe'],
): TechLine {
  const { roomId, segment } = room
  const count = installed.length
  const connections = new Set(installed.map(({ connection }) => connection))
  const valves = [
    ...(connections.has('side') ? [valvesText(segment)] : []),
    ...(connections.has('bottom') ? [`нижнее подключение — ${valvesText(segment, 'bottom')}`] : []),
  ]
  return countedLine(
    HEATING_OPS.supply(supplyMaterials(room, installed, pipe)),
    roomId,
    count,
    `Радиаторов ${count}, подача и обратка; ${pipesText(room, pipe)}; арматура — класс «${SEGMENT_LABELS[segment]}»: ${valves.join('; ')}`,
    `${NOTE} · ${PIPE_LABELS[pipe]}`,
  )
}

/** For one installed radiator of the room. */
function supplyMaterials(
  { segment, pipeM }: RoomHeating,
  installed: readonly PlacedRadiator[],
  kind: HeatingPlan['pipe'],
): MaterialUse[] {
  const count = installed.length
  const { pipe, fitting, fittings } = PIPE_MATERIALS[kind]
  const valves = groupBy(
    installed.flatMap(({ connection }) => radiatorValves(segment, connection)),
    ({ material }) => material,
  )
  return [
    ...(pipeM > 0 ? [materialUse(pipe, pipeM / count, HEATING_RESERVE)] : []),
    materialUse(fitting, fittings, HEATING_RESERVE),
    ...[...valves].map(([material, uses]) =>
      materialUse(material, perPiece(sum(uses.map(({ count }) => count)), count), 0),
    ),
  ]
}

function installLine(roomId: string, installed: readonly PlacedRadiator[]): TechLine {
  const sectional = installed.filter(({ kind }) => kind === 'sectional').length
  const brackets = sum(installed.map((radiator) => radiator.brackets))
  const totals = [
    [HEATING_MATERIALS.section, sum(installed.map(({ sections }) => sections ?? 0))],
    [HEATING_MATERIALS.panel, installed.length - sectional],
    [HEATING_MATERIALS.bracket, brackets],
    [HEATING_MATERIALS.kit, sectional],
  ] as const
  const materials = totals
    .filter(([, total]) => total > 0)
    .map(([material, total]) => materialUse(material, perPiece(total, installed.length), 0))

  const kits = sectional > 0 ? `, монтажных комплектов ${sectional}` : ''
  const basis = `${installed.map(radiatorText).join('; ')}; кронштейнов ${brackets}${kits}`
  return {
    ...countedLine(HEATING_OPS.install(materials), roomId, installed.length, basis, NOTE),
    ...(installed.some(({ widthAssumed }) => widthAssumed) && { approximate: true }),
  }
}

function chaseLine({ rooms, strobeM }: HeatingPlan): TechLine[] {
  if (strobeM <= 0) return []

  const basis = `Скрытая подводка, боковое подключение — подъёмы к радиаторам: ${chasesText(rooms)}; по полу — в стяжке, без штроб`
  return [countedLine(HEATING_OPS.strobe(CHASE_PLASTER_KG), null, strobeM, basis, CHASE_NOTE)]
}

function pressureLine({ pressureTest, totals }: HeatingPlan): TechLine[] {
  if (!pressureTest) return []
  return [
    countedLine(
      HEATING_OPS.pressure,
      null,
      1,
      `Новых и заменённых радиаторов — ${totals.installed}: одна опрессовка после подводки, до отделки`,
      'Давление — 1,5 рабочего, не меньше 0,2 МПа; за 5 минут падение не больше 0,02 МПа, течей нет (СП 73.13330, п. 7.3.1)',
    ),
  ]
}

/** Such as «секционный 800 мм (10 секций) — замена, стена 2». */
function radiatorText({ kind, width, sections, work, wall }: PlacedRadiator): string {
  const parts = sections === null ? '' : ` (${sections} ${sectionsWord(sections)})`
  return `${RADIATOR_KINDS[kind].name} ${width} мм${parts} — ${radiatorWorkName(work)}, стена ${wall}`
}

function pipesText({ riserWall, pipeM }: RoomHeating, pipe: HeatingPlan['pipe']): string {
  const route =
    riserWall === null
      ? `по типовой длине ${formatNumberRu(TYPICAL_RADIATOR_PIPE_M)} м на радиатор (стояка на стенах нет)`
      : `по трассе от стояка (стена ${riserWall})`
  return `трубы ${route}: ${PIPE_LABELS[pipe]} — ${formatNumberRu(pipeM)} м; запас ${HEATING_RESERVE}%`
}

/** Such as «стены 1, 3». */
function wallsText(radiators: readonly PlacedRadiator[]): string {
  const walls = [...new Set(radiators.map(({ wall }) => wall))].sort((a, b) => a - b)
  return `${walls.length === 1 ? 'стена' : 'стены'} ${walls.join(', ')}`
}
