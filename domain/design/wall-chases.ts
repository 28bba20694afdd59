// Wall chases: what closes those of pipes, and how estimates tell where they run.

import { DEFAULT_MATERIALS } from '../estimate/default-materials.ts'
import { type MaterialUse, materialUse } from '../estimate/tech-lines.ts'
import type { Stem } from '../language/stems.ts'
import { formatNumberRu } from '../language/words.ts'

/** «Заделка штроб», but not «Штробление с заделкой» */
export const CLOSING_ALONE: Stem = '(?<!штроб.*)заделк'

/** «Прокладка кабеля в штробе» lays something into a chase that is there. */
export const INSIDE_CHASE: Stem = 'в (?:готов[а-я]+ )?штроб'

/** Cement plaster in a metre of chase. */
export const CHASE_PLASTER_KG = 2.5

export const CHASE_NOTE = `Заделка цементным раствором ${formatNumberRu(CHASE_PLASTER_KG)} кг/м`

export function chaseMaterials(plasterKgPerM: number): MaterialUse[] {
  if (plasterKgPerM <= 0) return []
  return [materialUse(DEFAULT_MATERIALS.cementPlaster, plasterKgPerM, 10)]
}

/** The rooms with chases, such as «Ванная — 2,1 м, Кухня — 3 м». */
export function chasesText(rooms: readonly { name: string; strobeM: number }[]): string {
  return rooms
    .filter(({ strobeM }) => strobeM > 0)
    .map(({ name, strobeM }) => `${name} — ${formatNumberRu(strobeM)} м`)
    .join(', ')
}
