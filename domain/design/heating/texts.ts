// The radiators of a flat in a few Russian words.

import { pluralRu } from '../../language/words.ts'
import { radiatorWorkName } from '../../room/fittings.ts'
import { groupBy } from '../../room/lists.ts'
import type { HeatingPlan, PlacedRadiator } from './plan.ts'

/** Such as «радиатор, замена» or «3 радиатора: замена — 2, новый — 1». */
export function radiatorsText(radiators: readonly Pick<PlacedRadiator, 'work'>[]): string {
  const count = radiators.length
  const head =
    count === 1 ? 'радиатор' : `${count} ${pluralRu(count, 'радиатор', 'радиатора', 'радиаторов')}`

  // Null is a key of its own, so radiators without a chosen work form one group.
  const works = [...groupBy(radiators, ({ work }) => work)]
  // With no radiators there is no first group, and works[0]! below would fail.
  if (works.length === 0) return head
  // A single group needs no count of its own, since the head already gives it.
  if (works.length === 1) return `${head}, ${radiatorWorkName(works[0]![0])}`
  const counts = works.map(([work, { length }]) => `${radiatorWorkName(work)} — ${length}`)
  return `${head}: ${counts.join(', ')}`
}

export function heatingSummary({ rooms }: Pick<HeatingPlan, 'rooms'>): string {
  return `Отопление: ${radiatorsText(rooms.flatMap(({ radiators }) => radiators))}`
}
