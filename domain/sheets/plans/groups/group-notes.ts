// The notes of the two sheets of circuit groups.

import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import { branchBoxNote, ceilingNormMarkId } from '../lighting/norm-lights.ts'
import type { PlanSheetInfo } from '../plan-sheet.ts'
import { lowVoltagePanelPlace } from '../wall-items.ts'
import { MOST_LANES, type Net, netGroups } from '../wiring/net-groups.ts'
import { NET_SHEET_TITLES } from './group-texts.ts'

/** The other sheet, and what it shows. */
const OTHER_SHEETS: Record<Net, { net: Net; groups: string }> = {
  light: { net: 'power', groups: 'Розеточные группы и выделенные линии' },
  power: { net: 'light', groups: 'Группы освещения' },
}

const CABLE_WAYS: Record<Net | 'star', string> = {
  light:
    'Кабели групп освещения — от щита ЩР по потолку до входа в помещение, дальше — до распаечной коробки, от неё к выключателю и светильникам; спуски — по стене вертикально.',
  power:
    'Кабели розеточных групп — от щита ЩР по потолку до входа в помещение, дальше шлейфом от розетки к розетке вдоль стен (у розетки — спуск и подъём); выделенная линия — своим кабелем от щита до вывода; спуски — по стене вертикально.',
  star: 'Каждая розетка (рамка) и каждая выделенная линия — своим кабелем от щита ЩР: по потолку до входа в помещение, дальше вдоль стен; спуски — по стене вертикально.',
}

export function groupNotes(plan: TechPlan, net: Net, info: PlanSheetInfo): string[] {
  return [
    'гр.N — номер группы на однолинейной схеме щита ЩР. Защита групп (УЗО, дифавтоматы) — на схеме щита.',
    ...otherSheetNote(plan, OTHER_SHEETS[net]),
    ...panelNotes(plan, info.drawn),
    ...(lowVoltagePanelPlace(plan) && plan.lowVoltage?.assumed
      ? ['Щит ЩС — по правилу рядом с ЩР, уточнить.']
      : []),
    ...normPointsNotes(plan, net, info.used),
    ...(plan.wiring ? wiringNotes(plan, net, info.used) : [routesNote(plan, info.apartment)]),
  ]
}

/** A flat without such groups has no such sheet. */
function otherSheetNote(plan: TechPlan, { net, groups }: { net: Net; groups: string }): string[] {
  if (netGroups(plan, net).length === 0) return []
  return [`${groups} — на листе «${NET_SHEET_TITLES[net]}».`]
}

function panelNotes({ panel, rooms, wiring }: TechPlan, drawn: ReadonlySet<string>): string[] {
  const { place, assumed } = panel
  if (!place) return ['Место щита ЩР не задано.']
  if (!drawn.has(place.roomId)) {
    const where = `Щит ЩР — в помещении «${nameOf(rooms, place.roomId)}» (на листе не показано — нет замеров)`
    return [`${where}${assumed ? ', место по правилу у входной двери — уточнить' : ''}.`]
  }
  // The wiring says it with its own note.
  if (!assumed || wiring?.panelAssumed) return []
  return ['Место щита ЩР не отмечено бригадиром — по правилу у входной двери, уточнить.']
}

function nameOf(rooms: TechPlan['rooms'], id: string): string {
  return rooms.find(({ roomId }) => roomId === id)?.name ?? '—'
}

/** Points that stand nowhere yet, besides the lights that rooms show with a mark. */
function normPointsNotes(plan: TechPlan, net: Net, used: ReadonlySet<string>): string[] {
  const isMarked = ({ kind }: CircuitGroup, roomId: string): boolean =>
    kind === 'light' && used.has(ceilingNormMarkId(roomId))
  const texts = netGroups(plan, net).flatMap((group) => {
    const { kind, number, label, items } = group
    const unplaced = items.filter(
      (item) => item.elementId === null && item.points > 0 && !isMarked(group, item.roomId),
    )
    if (kind === 'led' || unplaced.length === 0) return []
    if (kind === 'line') return [`гр.${number} ${label}`]

    const entries = unplaced.map(({ roomId, points }) => `${nameOf(plan.rooms, roomId)} ${points}`)
    return [`гр.${number} (${kind === 'light' ? 'свет' : 'розетки'}): ${entries.join(', ')}`]
  })
  return texts.length > 0 ? [`По норме, без места на стенах: ${texts.join('; ')}.`] : []
}

function wiringNotes(plan: TechPlan, net: Net, used: ReadonlySet<string>): string[] {
  const column = used.has('wire-panel') ? '; у щита — столбец всех кабелей листа' : ''
  const harness = used.has('wire-harness')
    ? `; больше ${MOST_LANES[net]} кабелей рядом — одной толстой линией`
    : ''
  // As the cables are routed: sockets of the highest class have one each.
  const isStar = net === 'power' && plan.segment === 'elite'
  return [
    CABLE_WAYS[isStar ? 'star' : net],
    `Каждый кабель — своей линией; на общей трассе кабели идут параллельно, в одной трассе (гофре) — число, марка и группы на выноске${harness}${column}. Длины кабеля — по линиям, с разделкой 0,5 м на концах.`,
    ...(net === 'light' && used.has('jbox-branch') ? [branchBoxNote(plan)] : []),
    ...(plan.wiring?.panelAssumed
      ? ['Место щита по правилу — уточните: линии и длины кабеля пересчитаются.']
      : []),
  ]
}

function routesNote({ routes }: TechPlan, apartment: boolean): string {
  if (routes) {
    return 'Трассы — от щита по потолку до входа в помещение, между комнатами — через дверные проёмы; в помещении кабель группы идёт шлейфом от точки к точке по месту, выделенная линия — своим кабелем до вывода.'
  }
  return apartment
    ? 'Трассы кабеля не показаны: на плане квартиры не отмечено место щита.'
    : 'Трассы кабеля появятся, когда комнаты будут собраны в план квартиры на сайте; длины кабеля сейчас — по формуле.'
}
