import { WATER_LABELS, type Water } from '../../records/water-cabinet.ts'

/** «ХВС и ГВС»; empty for no water. */
export function watersText(waters: readonly Water[]): string {
  return waters.map((water) => WATER_LABELS[water]).join(' и ')
}
