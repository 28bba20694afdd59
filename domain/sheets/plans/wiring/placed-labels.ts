// The labels of bundles that were drawn so far. They can be taken back, when one must make way for
// another, and are then drawn again without it.

import type { SheetBox, SheetPoint } from '../../base/boxes.ts'
import type { SheetMark } from '../../base/sheet.ts'
import type { LeaderCandidate } from './bundle-leader.ts'
import type { Cable } from './cables.ts'
import type { FieldMark, LabelField } from './label-field.ts'
import type { SoundRay } from './leader-rays.ts'
import type { Miss } from './leader-rules.ts'
import { drawLeader } from './leader-shelf.ts'
import type { Stretch } from './stretches.ts'

/** A stretch that may need a label. */
export interface Bundle {
  stretch: Stretch
  /** The cables that the label names. */
  cables: readonly Cable[]
  /** Stretches of one run carry the same cables: one label names them all. */
  run: number
  /** Stretches of one component touch each other. */
  component: number
  /** Along which a leader may cross the cables; null until somebody asks. */
  rays: readonly SoundRay[] | null
  /** Places that only lacked room. */
  misses: Miss[]
}

/** A place that was found for a bundle's label. */
export interface LabelPlace extends LeaderCandidate {
  bundle: Bundle
  rows: readonly string[]
  cost: number
}

/** The label of a bundle, as it was drawn. */
export interface BundleLabel {
  /** Index of the stretch at which it stands. */
  stretch: number
  /** All stretches that it names. */
  covers: readonly number[]
  rows: readonly string[]
  path: readonly SheetPoint[]
  /** The middles of its strokes across the cables that it names. */
  ticks: readonly SheetPoint[]
  box: SheetBox
}

export class PlacedLabels {
  places: readonly LabelPlace[] = []
  readonly #field: LabelField
  readonly #before: { sheet: SheetMark; field: FieldMark }

  constructor(field: LabelField) {
    this.#field = field
    this.#before = { sheet: field.sheet.mark(), field: field.mark() }
  }

  place(place: LabelPlace): void {
    this.#field.add(drawLeader(this.#field.sheet, place, place.rows))
    this.places = [...this.places, place]
  }

  /** Draws these labels instead of all others. */
  replay(places: readonly LabelPlace[]): void {
    this.#field.sheet.restore(this.#before.sheet)
    this.#field.restore(this.#before.field)
    this.places = []
    for (const place of places) this.place(place)
  }

  namesRun({ run }: Bundle): boolean {
    return this.places.some(({ bundle }) => bundle.run === run)
  }

  namesComponent({ component }: Bundle): boolean {
    return this.places.some(({ bundle }) => bundle.component === component)
  }
}
