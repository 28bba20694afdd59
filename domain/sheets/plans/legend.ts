// Legend rows of plan sheets. A row is shown only when something on the sheet used its key.

import { legendSymbol, type PlanSymbolKind, SYMBOL_LABELS } from '../base/point-symbols.ts'
import type { Sheet } from '../base/sheet.ts'

export interface LegendEntry {
  key: string
  /** Draws the sign centred on (x, y). */
  draw: (sheet: Sheet, x: number, y: number) => void
  label: string
  /** Shown even when nothing used the key. */
  always?: boolean
}

/** Everything on the sheet of sockets. */
export const SOCKET_KINDS: readonly PlanSymbolKind[] = [
  ...(['socket', 'socket_wet', 'socket_power', 'cable_out'] as const),
  ...(['internet', 'tv', 'intercom', 'lv_other'] as const),
]

export function kindLegend(kinds: readonly PlanSymbolKind[]): LegendEntry[] {
  return kinds.map((kind) => ({
    key: kind,
    label: SYMBOL_LABELS[kind],
    draw: (sheet, x, y) => legendSymbol(sheet, kind, x, y + 1.4),
  }))
}
