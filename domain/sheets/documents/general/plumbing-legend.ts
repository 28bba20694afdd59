// The legend of water and sewer: pipes, risers, the fittings at the inlet, and what its cabinet has.

import {
  fittedItem,
  listedCabinet,
  type WaterCabinet,
} from '../../../design/cabinet-contents/cabinet.ts'
import type { PlumbingScheme } from '../../../design/plumbing/scheme.ts'
import { uncapitalize } from '../../../language/words.ts'
import type { RiserMedium } from '../../../records/room.ts'
import type { HotSource } from '../../../records/water-cabinet.ts'
import { RISER_MEDIUM_LIST } from '../../../room/plumbing.ts'
import { CABLE_INK, GAS_INK, INK, LW, POWER_INK } from '../../base/inks.ts'
import {
  PIPE_SYSTEM_CODE,
  PIPE_SYSTEM_COLOR,
  PIPE_SYSTEM_LABEL,
  type PipeSystem,
  pipeLine,
} from '../../base/pipe-systems.ts'
import { drawRiser, RISER_SHORT_LABEL } from '../../base/risers.ts'
import {
  type ArmatureKind,
  armatureSymbol,
  safetyValveSymbol,
} from '../../base/schematic-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import {
  box,
  drawMarks,
  HAIR,
  letters,
  line,
  type Mark,
  path,
  THIN,
  WHITE,
} from '../../base/symbol-marks.ts'
import { type LegendSymbol, symbol } from './legend-rows.ts'

/**
 * The order of the keys is the order of the fitting rows on the sheet, because fittingsOf filters
 * these keys, not the inlet's items. The Record type makes a new ArmatureKind fail to compile
 * until it has a label here.
 */
export const ARMATURE_LABELS: Record<ArmatureKind, string> = {
  ball_valve: 'Кран шаровой',
  check_valve: 'Клапан обратный',
  coarse_filter: 'Фильтр грубой очистки (сетчатый)',
  fine_filter: 'Фильтр тонкой очистки с промывкой',
  water_meter: 'Счётчик воды',
  pressure_reducer: 'Редуктор давления',
  pressure_gauge: 'Манометр',
  leak_valve: 'Кран шаровой с электроприводом (защита от протечек)',
  cartridge_filter: 'Магистральный фильтр (колба)',
  hammer_arrestor: 'Гаситель гидроудара',
}

/** Tall symbols: how far their pipe stands below the middle of the row, and the row's least height. */
const TALL_ARMATURE: Partial<Record<ArmatureKind, { dy: number; h: number }>> = {
  coarse_filter: { dy: 0, h: 4.8 },
  fine_filter: { dy: -0.6, h: 6.2 },
  pressure_reducer: { dy: 0, h: 5.2 },
  pressure_gauge: { dy: 2, h: 9 },
  leak_valve: { dy: 2, h: 9 },
  cartridge_filter: { dy: -1.8, h: 9 },
  hammer_arrestor: { dy: 2, h: 9 },
}

/**
 * Builds the rows in a fixed order, from pipes to the cabinet. Each optional group spreads an
 * empty array when the flat lacks it, so no blank row is left.
 */
export function plumbingLegend(
  sheet: Sheet,
  scheme: PlumbingScheme,
  riserMedia: readonly RiserMedium[],
  installation: boolean,
): LegendSymbol[] {
  const { branches, inlet, system } = scheme
  const cabinet = listedCabinet(inlet)
  // A Set, so many outlets of one role still give one pipe row.
  const roles = new Set(branches.flatMap(({ outlets }) => outlets.map(({ role }) => role)))
  // Cold water is listed even without an outlet; hot water and sewer need at least one outlet of
  // their role.
  const systems = (['cold', 'hot', 'sewer'] as const).filter(
    (sys) => sys === 'cold' || roles.has(sys),
  )
  // The risers are filtered out of RISER_MEDIUM_LIST, so that list sets their order, not the
  // caller: ['gas', 'water'] comes out as water, then gas.
  return [
    ...systems.map((sys) => pipeRow(sheet, sys)),
    ...riserRow(
      sheet,
      RISER_MEDIUM_LIST.filter((medium) => riserMedia.includes(medium)),
    ),
    ...(installation ? [installationRow(sheet)] : []),
    ...fittingsOf(scheme).map((kind) => armatureRow(sheet, kind)),
    ...(system === 'collector' ? [manifoldRow(sheet)] : []),
    ...(cabinet ? cabinetLegendRows(sheet, cabinet) : []),
  ]
}

function pipeRow(sheet: Sheet, sys: PipeSystem): LegendSymbol {
  const code = PIPE_SYSTEM_CODE[sys]
  return {
    // The two runs of pipe leave a gap from x - 1.5 to x + 3.2, and the letters stand at its
    // middle: (3.2 - 1.5) / 2 = 0.85.
    draw: (x, y) => {
      pipeLine(sheet, sys, x - 6, y, x - 1.5, y)
      pipeLine(sheet, sys, x + 3.2, y, x + 6, y)
      drawMarks(sheet, x, y, [letters(0.85, 0.9, code, 1.8)], PIPE_SYSTEM_COLOR[sys])
    },
    label: `${code} — ${uncapitalize(PIPE_SYSTEM_LABEL[sys])}`,
  }
}

/**
 * All media share one row, returned as a list of one or none so that the caller can spread it.
 */
function riserRow(sheet: Sheet, media: readonly RiserMedium[]): LegendSymbol[] {
  if (media.length === 0) return []

  // Spreads the risers evenly around x, 3.4 apart: one stands at x itself, two at -1.7 and +1.7,
  // three at -3.4, 0 and +3.4.
  const draw = (x: number, y: number) => {
    media.forEach((medium, i) => {
      drawRiser(sheet, x + (i - (media.length - 1) / 2) * 3.4, y, 1.1, medium)
    })
  }
  const names = media.map((medium) => RISER_SHORT_LABEL[medium])
  return [{ draw, label: `Стояки на планах: ${names.join(', ')}` }]
}

function installationRow(sheet: Sheet): LegendSymbol {
  // THIN is spread first, so the colour and dash given here win over its own.
  const frame = box(-3.5, -1.3, 7, 2.6, { ...THIN, color: INK.light, dash: '1.2 0.6' })
  const name = letters(0, 0.5, 'инст.', 1.2)
  return symbol(sheet, [frame, name], INK.gray, 'Унитаз на инсталляции (рама в коробе)')
}

/**
 * Gathers plain strings, since an inlet item may have a key that is no ArmatureKind; such keys
 * drop out in the last filter.
 */
function fittingsOf({ inlet, system }: PlumbingScheme): ArmatureKind[] {
  const fitted = new Set<string>(inlet.items.map(({ key }) => key))
  // The collector and the leak protection imply these valves even where no inlet item names them.
  // A key already in the set adds no second row.
  if (system === 'collector') fitted.add('ball_valve')
  if (inlet.leak) fitted.add('leak_valve')
  return (Object.keys(ARMATURE_LABELS) as ArmatureKind[]).filter((kind) => fitted.has(kind))
}

function armatureRow(sheet: Sheet, kind: ArmatureKind): LegendSymbol {
  // A kind without an entry, such as ball_valve, keeps its pipe on the middle of the row and has
  // no height of its own.
  const { dy, h } = TALL_ARMATURE[kind] ?? { dy: 0 }
  // The pipe and the symbol move by the same dy, so the symbol stays on its pipe. For a gauge both
  // stand 2 below the middle, which leaves room above.
  const draw = (x: number, y: number) => {
    sheet.line(x - 5, y + dy, x + 5, y + dy, { w: LW.main })
    armatureSymbol(sheet, kind, x, y + dy)
  }
  // Spreading an undefined h adds nothing, so the row then has no h key at all.
  return { draw, label: ARMATURE_LABELS[kind], ...(h && { h }) }
}

/**
 * The outlets reach 2.2 below the middle and so need a row of at least 4.4; the 4.8 passed as the
 * height covers that.
 */
function manifoldRow(sheet: Sheet): LegendSymbol {
  const outlets = [-3, 0, 3].map((x) => line(x, -1, x, 2.2))
  const marks = [line(-5, -1, 5, -1, { w: LW.thick * 2 }), ...outlets]
  return symbol(sheet, marks, INK.black, 'Коллектор (гребёнка) с выходами', 4.8)
}

/**
 * A hotSource found neither here nor in GAS leaves the heater row to the backup heater alone.
 */
const ELECTRIC: readonly HotSource[] = ['electric_storage', 'electric_instant']
const GAS: readonly HotSource[] = ['gas_boiler', 'gas_heater']

export function cabinetLegendRows(sheet: Sheet, cabinet: WaterCabinet): LegendSymbol[] {
  const { waters, hotSource, gas } = cabinet
  // A backup heater counts only where the cabinet has hot water; otherwise the safety valve row
  // goes too.
  const backup = waters.includes('hot') ? fittedItem(cabinet, 'backup_heater') : undefined
  const isHeated = (by: readonly HotSource[]) => by.some((source) => source === hotSource)
  const byElectricity = backup !== undefined || isHeated(ELECTRIC)
  const byGas = isHeated(GAS)
  const controller = fittedItem(cabinet, 'leak_controller')
  // The supply line is explained once, whichever of its users is there: the leak controller, a
  // heater or gas.
  return [
    ...(backup?.variant === 'storage' ? [safetyValveRow(sheet)] : []),
    ...(byElectricity || byGas ? [heaterRow(sheet, byGas, byElectricity)] : []),
    ...(controller ? [leakCableRow(sheet)] : []),
    ...(controller || byElectricity || byGas || gas
      ? [symbol(sheet, [line(-5, 0, 5, 0)], POWER_INK, 'Линия питания ~230 В от щита ЩР')]
      : []),
    ...(gas ? [gasRow(sheet, fittedItem(cabinet, 'gas_alarm') !== undefined)] : []),
  ]
}

/**
 * Sheet y grows downward, so y - 2 lifts the pipe above the middle and leaves the room below it to
 * the valve.
 */
function safetyValveRow(sheet: Sheet): LegendSymbol {
  const draw = (x: number, y: number) => {
    sheet.line(x - 5, y - 2, x + 5, y - 2, { w: LW.main })
    safetyValveSymbol(sheet, x, y - 2, INK.black)
  }
  return { draw, label: 'Клапан предохранительный (сброс — в канализацию)', h: 9 }
}

/**
 * Expects at least one flag to be true: the label falls back to gas whenever byElectricity is
 * false.
 */
function heaterRow(sheet: Sheet, byGas: boolean, byElectricity: boolean): LegendSymbol {
  const name = letters(0, 0.8, byGas ? 'котёл' : 'ЭВН', 1.7)
  const label = byElectricity
    ? 'ЭВН — водонагреватель электрический (резервный — с кранами переключения)'
    : 'Газовый котёл или колонка (вне шкафа)'
  return symbol(sheet, [box(-5, -2.4, 10, 4.8, WHITE), name], INK.black, label, 5.2)
}

function leakCableRow(sheet: Sheet): LegendSymbol {
  // Only the start point goes through `at`; the rest is relative, so the wave moves with the
  // symbol. Three arcs of 0.8 take it from -1.3 to 1.1, inside the box.
  const wave = path((at) => `M${at(-1.3, 0.3)} q0.4,-0.6 0.8,0 t0.8,0 t0.8,0`, HAIR)
  // The cable ends at the box's left edge, and the wave follows the box so that it lies on top.
  const marks = [
    line(-5.5, 0, -1.7, 0, { ...THIN, dash: '1.2 0.6' }),
    box(-1.7, -1, 3.4, 2, WHITE),
    wave,
  ]
  const label = 'Датчик протечки и кабель защиты от протечек (мелкий пунктир — импульсы счётчиков)'
  return symbol(sheet, marks, CABLE_INK, label)
}

function gasRow(sheet: Sheet, hasAlarm: boolean): LegendSymbol {
  const pipe = (dy: number): Mark => line(-5, dy, 5, dy, { dash: '2.4 0.8' })
  if (!hasAlarm) {
    const label = 'Г1 — газопровод (врезка, кран и пуск — газовая служба)'
    return symbol(sheet, [pipe(0)], GAS_INK, label)
  }

  // Lifts the pipe to make room for the closer: its stem runs from -1.5 to 0.9 and its box from
  // there to 3.7, within half of the 9 high row.
  const dy = -1.5
  const closer = [
    line(0, dy, 0, dy + 2.4, THIN),
    box(-1.5, dy + 2.4, 3, 2.8, WHITE),
    letters(0, dy + 4.45, 'Э', 1.5),
  ]
  // armatureSymbol draws straight onto the sheet and gives no mark, so this row needs a draw
  // function of its own instead of symbol().
  const draw = (x: number, y: number) => {
    drawMarks(sheet, x, y, [pipe(dy)], GAS_INK)
    armatureSymbol(sheet, 'ball_valve', x, y + dy, GAS_INK)
    drawMarks(sheet, x, y, closer, GAS_INK)
  }
  const label = 'Г1 — газопровод; Э — клапан, его закрывает сигнализатор CH4 + CO (газовая служба)'
  return { draw, label, h: 9 }
}
