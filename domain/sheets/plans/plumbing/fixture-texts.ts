// What the plumbing sheet says of a fixture's outlets, of risers and of the place where water comes in.

import type { WaterInletNode } from '../../../design/plumbing/inlet.ts'
import type { RiserMedium, WallElement } from '../../../records/room.ts'
import type { ResolvedElement } from '../../../room/elements.ts'
import { groupBy } from '../../../room/lists.ts'
import { fixtureOf, PLUMBING_FIXTURES, plumbingOutlets } from '../../../room/plumbing.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import { OUTLET_ABBR } from '../../base/plan-symbols.ts'
import { RISER_LEADER } from '../../base/risers.ts'

export interface OutletTexts {
  /** "ГВС, ХВС H=550", one for each height. */
  water: string[]
  /** "К Ø50 H=500" */
  sewer: string[]
}

export function fixtureOutletTexts(element: WallElement): OutletTexts {
  const outlets = plumbingOutlets(element, 0)
  const water = groupBy(
    outlets.filter(({ role }) => role !== 'sewer'),
    ({ z }) => z,
  )
  return {
    water: [...water].map(([z, level]) => {
      const names = (['hot', 'cold'] as const).flatMap((role) => {
        const count = level.filter((outlet) => outlet.role === role).length
        return count === 0 ? [] : [`${OUTLET_ABBR[role]}${count > 1 ? ` ×${count}` : ''}`]
      })
      return `${names.join(', ')} H=${z}`
    }),
    sewer: outlets
      .filter(({ role }) => role === 'sewer')
      .map(({ diameter, z }) => `${OUTLET_ABBR.sewer} Ø${diameter} H=${z}`),
  }
}

/** The callout of a fixture that no table lists. */
export function fixtureLines({ element }: Pick<ResolvedElement, 'element'>): string[] {
  const { short, name } = PLUMBING_FIXTURES[fixtureOf(element)]
  const { water, sewer } = fixtureOutletTexts(element)
  return [short ?? name, ...water, ...sewer]
}

/** The number of each fixture in the table, from 1, by element id. */
export function fixturePositions({ plumbing }: Pick<TechPlan, 'plumbing'>): Map<string, number> {
  return new Map(plumbing?.branches.map(({ elementId }, i) => [elementId, i + 1]))
}

export function riserText(medium: RiserMedium | null | undefined): string {
  return medium ? RISER_LEADER[medium] : 'стояк'
}

const NICHE_ELEVATION = 1200

/**
 * Where the niche of a cabinet over a toilet begins: on the toilet's frame, at whatever height somebody
 * marked the inlet.
 */
export function nicheBottom({ space, place }: Pick<WaterInletNode, 'space' | 'place'>): number {
  return space?.bottomMm ?? place?.elevation ?? NICHE_ELEVATION
}

/** `riser` is what stands in the inlet's place, if anything. */
export function inletLines(
  inlet: Pick<WaterInletNode, 'mount' | 'space' | 'place'>,
  riser?: string,
): string[] {
  const name = riser ? `${riser}, УВ` : 'УВ'
  if (inlet.mount !== 'over_installation') return [name]
  return [`${name} — сантехшкаф над инсталляцией,`, `низ ${nicheBottom(inlet)}`]
}
