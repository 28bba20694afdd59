// Equipment that comes in sizes: a box for 36 modules, a switch with 16 ports. Of a catalog's own ones the
// fitting size is taken, and never a smaller one: it would not hold what the plan puts into it.

import type { Stem } from '../language/stems.ts'
import type { MaterialDef } from './default-materials.ts'

/** `unit` follows the number in names: «мод» for «24 модуля» and «24-мод.». */
export function materialOfSize(material: MaterialDef, size: number, unit: Stem): MaterialDef {
  const sized = (number: number | string): Stem => `${number}[\\s-]*${unit}`
  const smaller = Array.from({ length: size - 1 }, (_, i) => i + 1).join('|')
  return {
    ...material,
    exclude: [...(material.exclude ?? []), ...(smaller ? [sized(`(?:${smaller})`)] : [])],
    prefer: [...(material.prefer ?? []), sized(size)],
  }
}
