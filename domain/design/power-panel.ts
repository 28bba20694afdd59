// A flat's distribution panel: the input breaker, the devices that the quality class adds, the RCDs
// that groups share, and the housing that holds all of it with room to spare. Sizes are DIN modules.

import { SEGMENT_LABELS, segmentRank } from '../estimate/segments.ts'
import type { Segment } from '../records/segments.ts'
import { groupBy } from '../room/lists.ts'
import type { Breaker, CircuitGroup } from './groups/circuit-group.ts'

/** Housings on sale, smallest first. */
export const PANEL_SIZES: readonly number[] = [12, 18, 24, 36, 48, 54, 72]
/** Housings above the largest come in steps of a row. */
const PANEL_ROW = 12

/** Modules kept free, in per cent of those in use. */
export const PANEL_RESERVE: Readonly<Record<Segment, number>> = {
  economy: 10,
  standard: 20,
  comfort: 25,
  elite: 30,
}

/** Groups on one shared RCD, from the standard class on. */
export const GROUPS_PER_RCD = 3
/** The sum of group breakers that a 40 A RCD still carries. */
const MAX_AMPS_ON_40 = 64

const MODULES = {
  input: 2,
  fireRcd: 2,
  voltageRelay: 3,
  spd: 2,
  rcd: 2,
  rcbo: 2,
  breaker: 1,
}

/** An RCD that guards several groups. */
export interface PanelRcd {
  /** "rcd1", "rcd2", … */
  id: string
  amps: 25 | 40 | 63
  ma: 30
  groupKeys: readonly string[]
}

export interface PowerPanel {
  segment: Segment
  input: Breaker
  voltageRelay: boolean
  /** Guards the whole flat against fire. */
  fireRcd: { ma: 100; selective: true } | null
  /** A surge protector. */
  spd: boolean
  rcds: readonly PanelRcd[]
  /** The given groups; those on a shared RCD name it in `rcdId`. */
  groups: readonly CircuitGroup[]
  /** Of the neutral and earth bars. */
  busbarModules: number
  /** In use. */
  modules: number
  housing: number
  reservePct: number
  /** Plain breakers, the input one included. */
  breakers: number
  /** All residual-current devices: shared RCDs, RCBOs and the fire RCD. */
  rcd: number
}

/** The panel of these groups, which come in its order. */
export function buildPowerPanel(groups: readonly CircuitGroup[], segment: Segment): PowerPanel {
  const rank = segmentRank(segment)
  const voltageRelay = rank >= 1
  const fireRcd = rank >= 2 ? ({ ma: 100, selective: true } as const) : null
  const spd = rank >= 2
  const rcds = sharedRcds(groups, segment)
  const busbarModules = segment === 'economy' ? 1 : 2

  const rcbos = groups.filter(({ protection }) => protection === 'rcbo').length
  const breakers = groups.length - rcbos
  const modules =
    MODULES.input +
    (fireRcd ? MODULES.fireRcd : 0) +
    (voltageRelay ? MODULES.voltageRelay : 0) +
    (spd ? MODULES.spd : 0) +
    MODULES.rcd * rcds.length +
    MODULES.rcbo * rcbos +
    MODULES.breaker * breakers +
    busbarModules

  return {
    segment,
    input: { amps: inputAmps(groups), curve: 'C', poles: 2 },
    voltageRelay,
    fireRcd,
    spd,
    rcds,
    groups: groups.map((group) => ({ ...group, rcdId: rcdOf(group, rcds) })),
    busbarModules,
    modules,
    housing: housingFor(Math.ceil((modules * (100 + PANEL_RESERVE[segment])) / 100)),
    reservePct: PANEL_RESERVE[segment],
    breakers: breakers + 1,
    rcd: rcds.length + rcbos + (fireRcd ? 1 : 0),
  }
}

function sharedRcds(groups: readonly CircuitGroup[], segment: Segment): PanelRcd[] {
  const guarded = groups.filter(({ protection }) => protection === 'rcd')
  const parts = segment === 'economy' ? inTwoParts(guarded) : inParts(guarded, GROUPS_PER_RCD)
  return parts.map((part, i) => ({
    id: `rcd${i + 1}`,
    amps: rcdAmps(part),
    ma: 30,
    groupKeys: part.map(({ key }) => key),
  }))
}

/** Living rooms apart from kitchen and bathroom, so that one fault never darkens the whole flat. */
function inTwoParts(groups: readonly CircuitGroup[]): CircuitGroup[][] {
  const isDry = ({ key }: CircuitGroup) => key.startsWith('sockets:rest')
  const parts = [groups.filter(isDry), groups.filter((group) => !isDry(group))]
  return parts.some((part) => part.length === 0)
    ? inParts(groups, Math.ceil(groups.length / 2))
    : parts
}

function inParts(groups: readonly CircuitGroup[], size: number): CircuitGroup[][] {
  const parts: CircuitGroup[][] = []
  for (let i = 0; i < groups.length; i += size) parts.push(groups.slice(i, i + size))
  return parts
}

function rcdAmps(groups: readonly CircuitGroup[]): PanelRcd['amps'] {
  const total = groups.reduce((sum, { breaker }) => sum + breaker.amps, 0)
  if (groups.length === 1 && total <= 16) return 25
  return groups.length > GROUPS_PER_RCD || total > MAX_AMPS_ON_40 ? 63 : 40
}

function rcdOf({ key }: CircuitGroup, rcds: readonly PanelRcd[]): string | null {
  return rcds.find(({ groupKeys }) => groupKeys.includes(key))?.id ?? null
}

/** A stove or a strong flow heater needs the larger input. */
function inputAmps(groups: readonly CircuitGroup[]): 40 | 50 {
  const isStrong = groups.some(
    ({ line, breaker }) => line === 'stove' || (line === 'flow_heater' && breaker.amps >= 40),
  )
  return isStrong ? 50 : 40
}

/** The smallest housing on sale for so many modules, those kept free included. */
export function housingFor(modules: number, sizes: readonly number[] = PANEL_SIZES): number {
  return sizes.find((size) => size >= modules) ?? Math.ceil(modules / PANEL_ROW) * PANEL_ROW
}

/** "C16" */
export function breakerText({ curve, amps }: Pick<Breaker, 'curve' | 'amps'>): string {
  return `${curve}${amps}`
}

/** "C16, 1P" */
export function ratingText(breaker: Breaker): string {
  return `${breakerText(breaker)}, ${breaker.poles}P`
}

/** "АВДТ C16, 30 мА" */
export function rcboText({ breaker, rcdMa }: Pick<CircuitGroup, 'breaker' | 'rcdMa'>): string {
  return `АВДТ ${breakerText(breaker)}, ${rcdMa ?? 30} мА`
}

type AlikeGroups = [CircuitGroup, ...CircuitGroup[]]

/** The groups behind plain breakers and behind RCBOs, those with equal ones together. */
export function groupsByDevice(groups: readonly CircuitGroup[]): {
  breakers: AlikeGroups[]
  rcbos: AlikeGroups[]
} {
  const plain = groups.filter(({ protection }) => protection !== 'rcbo')
  const guarded = groups.filter(({ protection }) => protection === 'rcbo')
  const breakers = [...groupBy(plain, ({ breaker }) => ratingText(breaker)).values()]
  return {
    breakers: breakers.sort(([a], [b]) => a.breaker.amps - b.breaker.amps),
    rcbos: [...groupBy(guarded, rcboText).values()],
  }
}

/** «УЗО 30 мА (rcd1)», «дифавтомат 10 мА» or «без УЗО». */
export function protectionText({
  protection,
  rcdMa,
  rcdId,
}: Pick<CircuitGroup, 'protection' | 'rcdMa' | 'rcdId'>): string {
  const ma = `${rcdMa ?? 30} мА`
  switch (protection) {
    case 'rcbo':
      return `дифавтомат ${ma}`
    case 'rcd':
      return `УЗО ${ma}${rcdId ? ` (${rcdId})` : ''}`
    case 'none':
      return 'без УЗО'
  }
}

export function powerPanelSummary({ segment, groups, modules, housing }: PowerPanel): string {
  const size = `модулей ${modules}, корпус на ${housing}`
  return `Щит «${SEGMENT_LABELS[segment]}»: групп ${groups.length}, ${size}`
}
