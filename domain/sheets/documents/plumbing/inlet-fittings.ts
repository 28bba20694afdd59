// The fittings at a flat's water inlet, in slots from the riser on. Both waters share the slots, so that
// the same fitting of both stands in one upright line.

import {
  COLUMN_TOKENS,
  columnSequence,
  columnToken,
} from '../../../design/cabinet/fitting-chain.ts'
import {
  fittedItem,
  listedCabinet,
  type WaterCabinet,
} from '../../../design/cabinet-contents/cabinet.ts'
import type { Water } from '../../../records/water-cabinet.ts'
import type { ArmatureKind } from '../../base/schematic-symbols.ts'
import type { DrawnScheme } from './sections.ts'

export interface SlotFitting {
  /** Its place in the chain; a pressure gauge has several. */
  token: string
  kind: ArmatureKind
}

/** Under each symbol, in the order of a plain inlet. */
export const ARMATURE_SHORT: Record<ArmatureKind, string> = {
  ball_valve: 'кран',
  leak_valve: 'эл. кран',
  coarse_filter: 'фильтр',
  water_meter: 'счётчик',
  check_valve: 'обр. клапан',
  pressure_reducer: 'редуктор',
  pressure_gauge: 'манометр',
  fine_filter: 'тонк. фильтр',
  cartridge_filter: 'колба',
  hammer_arrestor: 'гаситель',
}
const ARMATURE_ORDER = Object.keys(ARMATURE_SHORT) as ArmatureKind[]

const LEAK_VALVE: SlotFitting = { token: 'leak_valve', kind: 'leak_valve' }
const HAMMER_ARRESTOR: SlotFitting = { token: 'hammer_arrestor', kind: 'hammer_arrestor' }

/** Fittings and motorised valves that name no waters stand on all of the inlet's. */
interface Inlet extends Pick<DrawnScheme['inlet'], 'waters' | 'cabinet'> {
  items: readonly { key: string; waters?: readonly Water[] }[]
  leak: { valveWaters?: readonly Water[] } | null
}

/** What stands on this water. */
export function slotsOf(inlet: Inlet, water: Water): SlotFitting[] {
  const cabinet = listedCabinet(inlet)
  return cabinet ? cabinetSlots(inlet, cabinet, water) : plainSlots(inlet, water)
}

function plainSlots({ items, leak, waters }: Inlet, water: Water): SlotFitting[] {
  const isOn = (entry: { waters?: readonly Water[] }) => (entry.waters ?? waters).includes(water)
  const fitted = new Set(items.filter(isOn).map(({ key }) => key))
  if (leak && isOn({ waters: leak.valveWaters })) fitted.add('leak_valve')
  return ARMATURE_ORDER.filter((kind) => fitted.has(kind)).map((kind) => ({ token: kind, kind }))
}

function cabinetSlots({ leak }: Inlet, cabinet: WaterCabinet, water: Water): SlotFitting[] {
  const chain: SlotFitting[] = cabinet.waters.includes(water)
    ? columnSequence(cabinet, water).map((entry) => ({
        token: columnToken(entry),
        kind: entry.key,
      }))
    : []
  const [first, ...others] = chain
  const lacksValve =
    first && leak?.valveWaters?.includes(water) && !chain.some(({ kind }) => kind === 'leak_valve')
  const arrestor = fittedItem(cabinet, 'hammer_arrestor')?.waters.includes(water)
  return [
    ...(lacksValve ? [first, LEAK_VALVE, ...others] : chain),
    ...(arrestor ? [HAMMER_ARRESTOR] : []),
  ]
}

/** The slots of both waters, those of a full chain first. */
export function slotTokens(inlet: Inlet): string[] {
  const order: readonly string[] = [...COLUMN_TOKENS, ...ARMATURE_ORDER]
  const tokens = (['cold', 'hot'] as const).flatMap((water) =>
    slotsOf(inlet, water).map(({ token }) => token),
  )
  return [...new Set(tokens)].sort((a, b) => order.indexOf(a) - order.indexOf(b))
}
