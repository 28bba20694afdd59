// Which points of a wall are named in words, and with which words: the fullest text first, then shorter
// ones for crowded walls.

import type {
  DedicatedLine,
  LowVoltageKind,
  SwitchKind,
  WallElement,
} from '../../../records/room.ts'
import type { ResolvedElement } from '../../../room/elements.ts'
import { sum } from '../../../room/lists.ts'
import { fixtureOf, PLUMBING_FIXTURES, type PlacedOutlet } from '../../../room/plumbing.ts'
import { type SheetBox, type SheetPoint, unionOf } from '../boxes.ts'
import { PIPE_SYSTEM_CODE } from '../pipe-systems.ts'
import { LINE_ABBR, LINE_ABBR_LABELS } from '../point-symbols.ts'

/** One drawn point of a wall. */
export interface PointMark {
  /** The middle of an outlet or a symbol, the start of an LED strip at its bottom. */
  u: number
  z: number
  box: SheetBox
  /** The id of the fixture that an outlet belongs to. */
  fixture?: string
  /** Its height is a typical one, which nobody measured. */
  heightAssumed?: boolean
}

/** A wish to name something on the wall. */
export interface LabelRequest {
  texts: readonly string[]
  /** What the leader points at. */
  target: SheetBox
  /** With two or more of these the leader goes to the nearest one. */
  anchors?: readonly SheetBox[]
}

export interface LeaderLabel extends Omit<LabelRequest, 'texts'> {
  text: string
  /** Width of the shelf under the text. */
  w: number
  /** The middle of the shelf. */
  at: SheetPoint
}

/** What a socket is for; an appliance without a row goes by its own name. */
export const LINE_FOR_LABELS: Partial<Record<DedicatedLine, string>> = {
  stove: 'для варочной панели',
  oven: 'для духового шкафа',
  dishwasher: 'для посудомоечной машины',
  washer: 'для стиральной машины',
  boiler: 'для водонагревателя',
  aircon: 'для кондиционера',
  warm_floor: 'для тёплого пола',
  dryer: 'для сушильной машины',
  hood: 'для вытяжки',
}

/** Points whose symbol doesn't tell what they are. */
export const LV_POINT_LABELS: Partial<Record<LowVoltageKind, string>> = {
  wifi: 'точка Wi-Fi',
  camera: 'камера',
  leak_sensor: 'датчик протечки',
}

const SWITCH_LABELS: Record<SwitchKind, string> = { two_way: 'проходной', cross: 'перекрёстный' }

/** The texts for an electrical or low-voltage point; none when its symbol says all. */
export function symbolTexts(element: WallElement): string[] {
  const { type, dedicatedLine, lowVoltage, switchKind } = element
  if (type === 'socket' && dedicatedLine) {
    const purpose = LINE_FOR_LABELS[dedicatedLine]
    const names = [LINE_ABBR_LABELS[dedicatedLine], LINE_ABBR[dedicatedLine]]
    return purpose ? [purpose, ...names] : names
  }
  const text =
    (type === 'lowvoltage' && lowVoltage && LV_POINT_LABELS[lowVoltage]) ||
    (type === 'switch' && switchKind && SWITCH_LABELS[switchKind])
  return text ? [text] : []
}

/** A drain this much higher or lower than the taps gets a label of its own. */
const SEPARATE_DRAIN_MM = 250

/** `boxes` are those of the drawn outlets, in the same order. */
export function plumbingLabels(
  { element }: ResolvedElement,
  outlets: readonly PlacedOutlet[],
  boxes: readonly SheetBox[],
): LabelRequest[] {
  const { name, short } = PLUMBING_FIXTURES[fixtureOf(element)]
  const isDrain = (i: number) => outlets[i]!.role === 'sewer'
  const drains = boxes.filter((_, i) => isDrain(i))
  const taps = boxes.filter((_, i) => !isDrain(i))
  const drain = outlets.find(({ role }) => role === 'sewer')
  const sewer = drain && `${PIPE_SYSTEM_CODE.sewer} Ø${drain.diameter}`

  const tapHeights = outlets.filter(({ role }) => role !== 'sewer').map(({ z }) => z)
  const tapsZ = sum(tapHeights) / tapHeights.length
  if (drain && tapHeights.length > 0 && Math.abs(drain.z - tapsZ) > SEPARATE_DRAIN_MM) {
    return [
      labelOf([`${name} — смеситель`, ...(short ? [short] : [])], taps),
      labelOf([`${name} — слив, ${sewer}`, `слив, ${sewer}`], drains),
    ]
  }
  const names = short ? [name, short] : [name]
  return [labelOf(sewer ? names.map((text) => `${text}, ${sewer}`) : names, boxes)]
}

function labelOf(texts: readonly string[], anchors: readonly SheetBox[]): LabelRequest {
  return { texts, target: unionOf(anchors), anchors }
}
