// Words by which catalogs name the things of a water cabinet; materials and works share them.

import type { Stem } from '../../language/stems.ts'
import { WIRING } from '../plumbing/operations.ts'

export const NODE: readonly Stem[] = ['узел', 'узл']
export const COPPER: readonly Stem[] = ['мед(ь|и|ью|н)', 'copper']
export const LEAK: readonly Stem[] = ['протеч', 'аквасторож', 'нептун', 'neptun', 'gidrolock']
export const UPS: readonly Stem[] = ['ибп', 'бесперебойн']
export const BOILER: readonly Stem[] = ['котл', 'котел']
export const HIDDEN_HATCH: readonly Stem[] = ['невидим', 'скрыт', 'под плитк', 'нажимн']
/** Such works belong to the electrician. */
export const ELECTRIC_WORK: readonly Stem[] = [...WIRING, 'автомат']
