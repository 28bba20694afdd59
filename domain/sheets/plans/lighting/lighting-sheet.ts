// The sheet of lights and switches.

import { SEGMENT_LABELS } from '../../../estimate/segments.ts'
import { ceilingLights } from '../../../room/ceiling.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import type { SheetFrame } from '../../base/frames.ts'
import type { SheetRoom } from '../flat-blocks.ts'
import { type PlanSheetInfo, type PlanSheetResult, planSheet } from '../plan-sheet.ts'
import { LIGHTING_LEGEND } from './lighting-legend.ts'
import { lightingTheme } from './lighting-theme.ts'
import { branchBoxNote, hasCeilingLights, normSwitches } from './norm-lights.ts'

export function lightingPlanSheet(
  rooms: readonly SheetRoom[],
  plan: TechPlan,
  frame: SheetFrame,
): PlanSheetResult {
  const config = {
    title: 'План освещения и выключателей',
    theme: lightingTheme(rooms, plan),
    legend: LIGHTING_LEGEND,
    notes: (info: PlanSheetInfo) => lightingNotes(rooms, plan, info),
  }
  return planSheet(rooms, config, frame)
}

function lightingNotes(
  rooms: readonly SheetRoom[],
  plan: TechPlan,
  { drawn, used }: PlanSheetInfo,
): string[] {
  const { electrical, segment } = plan
  const lit = rooms.filter(({ id, room }) => drawn.has(id) && hasCeilingLights(room))
  const litIds = new Set(lit.map(({ id }) => id))
  const lacksLights = electrical.rooms.some(
    ({ roomId, lights, lightsPlaced }) =>
      drawn.has(roomId) && lights > lightsPlaced && !litIds.has(roomId),
  )
  const isManual = electrical.rooms.some(({ lightsBy }) => lightsBy === 'manual')
  const source = isManual ? 'указал бригадир' : `по норме класса «${SEGMENT_LABELS[segment]}»`
  const where = lit.length > 0 ? ' в помещениях с меткой «×N»' : ''

  const switches = normSwitches(plan, rooms)
  const undrawn = electrical.rooms
    .filter(({ roomId, lights, switches }) => !drawn.has(roomId) && lights + switches > 0)
    .map(({ name, lights, switches }) => `${name}: свет ${lights}, выключателей ${switches}`)
  return [
    'Выключатели — на высоте 900 мм от чистого пола до центра, кроме указанных на плане (H=…). Бра — высота на выноске.',
    'Привязки — от угла помещения до центра выключателя или вывода.',
    ...(lit.length > 0 ? ceilingNotes(rooms, plan, used) : []),
    ...(lacksLights || lit.length === 0
      ? [
          `Потолочный свет${where}: число выводов ${source}; место светильников на потолке не задано — по проекту освещения или по месту.`,
        ]
      : []),
    ...(switches.length > 0
      ? [
          `Выключатели по норме, на стенах не отмечены: ${switches.join(', ')}. Обычно — у входа со стороны ручки двери, H=900; в санузле — снаружи.`,
        ]
      : []),
    ...(undrawn.length > 0
      ? [`Без плана (нет замеров), точки по норме: ${undrawn.join('; ')}.`]
      : []),
  ]
}

function ceilingNotes(
  rooms: readonly SheetRoom[],
  plan: TechPlan,
  used: ReadonlySet<string>,
): string[] {
  const isByNorm = rooms.some(({ room }) =>
    ceilingLights(room).some(({ confirmed }) => confirmed === false),
  )
  return [
    'Светильники на потолке — по местам на плане; привязки — от стен до центра светильника по осям рядов (у трека — до концов шины).',
    'Пунктирные дуги — какой выключатель и клавиша включают светильники; не задано — по правилу: выключатель у входа, у двухклавишного люстра — клавиша 1, споты и трек — клавиша 2.',
    ...(used.has('jbox')
      ? [
          'Распаечная коробка света — на стене над выключателем, 150–200 мм ниже потолка; на плане — рядом с выключателем.',
        ]
      : []),
    ...(used.has('jbox-branch') ? [branchBoxNote(plan)] : []),
    ...(isByNorm
      ? ['Часть светильников расставлена по нормам — мастер проверяет на объекте.']
      : []),
  ]
}
