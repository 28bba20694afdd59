// How large the front view of the water cabinet is drawn, and where: as large as the sheet allows beside
// the connection scheme, which gives way as long as that gains a larger scale.

import type { CabinetLayout } from '../../../design/cabinet/layout.ts'
import type { WaterCabinet } from '../../../design/cabinet-contents/cabinet.ts'
import { clamp } from '../../../room/geometry.ts'
import { FRAME } from '../frames.ts'
import { frontNaturalBox } from './cabinet-front.ts'
import { FRONT_BAND, type FrontOptions, type FrontPlacement } from './front-pen.ts'
import { installNaturalBox } from './install-layout.ts'
import { outsideWidth } from './install-outside.ts'
import { type InstallView, installGeometry, installLeftLabels } from './install-view.ts'
import { outputLabelDepth } from './manifolds.ts'
import { type SchemeInput, schemeSize } from './scheme-scene.ts'

/** From the largest drawing to the smallest. */
export const CABINET_SCALES = [5, 10, 15, 20, 25, 30, 40] as const

/** Where the sheet's contents begin and end. */
export const CONTENT = {
  left: FRAME.x0 + 5,
  right: FRAME.x1 - 5,
  top: FRAME.y0 + 17,
  bottom: FRAME.y1 - 4,
}

const SCHEME_WIDTH = { min: 206, max: 250 }
/** Between the front view and the scheme. */
const COLUMN_GAP = 8

interface FrontFit {
  placement: FrontPlacement
  /** The left edge of the scheme. */
  schemeX: number
}

/** The room that a front view takes at a scale, with its labels and chains. */
interface FrontNeeds {
  width: (scale: number) => number
  height: (scale: number) => number
  /** Where it stands in the width that it has. */
  place: (scale: number, available: number) => FrontPlacement
}

/** `view` is that over an installation, null on the floor; no scale is larger than 1:`leastScale`. */
export function fitFront(
  plan: SchemeInput['plan'],
  cabinet: WaterCabinet,
  layout: CabinetLayout,
  view: InstallView | null,
  options: FrontOptions,
  leastScale: number,
): FrontFit {
  const needs = view ? installNeeds(layout, view) : floorNeeds(layout, options)
  const scales = CABINET_SCALES.filter((scale) => scale >= leastScale)
  const { w, minW } = schemeSize(plan, cabinet, layout)
  const { min, max } = SCHEME_WIDTH
  const fits = [clamp(w, min, max), clamp(minW, min, max), min].map((schemeWidth) => {
    const schemeX = CONTENT.right - schemeWidth
    const available = schemeX - COLUMN_GAP - CONTENT.left
    const scale = scales.find(
      (one) => needs.width(one) <= available && needs.height(one) <= CONTENT.bottom - CONTENT.top,
    )
    return { schemeX, available, scale: scale ?? CABINET_SCALES.at(-1)! }
  })
  const best = fits.reduce((best, fit) => (fit.scale < best.scale ? fit : best))
  return { schemeX: best.schemeX, placement: needs.place(best.scale, best.available) }
}

/** What labels, leaders and chains take around the walls that are drawn, in sheet millimetres. */
const AROUND_FLOOR = { left: 12, right: 16, above: 16, below: 26 }
const AROUND_INSTALLATION = { left: 2, right: 22, above: 10, below: 22 }

function floorNeeds(layout: CabinetLayout, { tags }: FrontOptions): FrontNeeds {
  const { x1, y1 } = frontNaturalBox(layout)
  const { left, right, above, below } = AROUND_FLOOR
  const labels = outputLabelDepth(layout, tags)
  const width = (scale: number) => left + x1 / scale + 2 * FRONT_BAND + right
  return {
    width,
    height: (scale) => above + FRONT_BAND + y1 / scale + labels + below,
    place: (scale, available) => ({
      scale,
      ox: CONTENT.left + left + Math.max(0, (available - width(scale)) / 2) + FRONT_BAND,
      oy: CONTENT.top + above + FRONT_BAND + y1 / scale,
    }),
  }
}

/** Leaders end left of the view if there is room for them. */
const LEADER_MARGIN = 10

function installNeeds(layout: CabinetLayout, view: InstallView): FrontNeeds {
  const { x0, x1, y1 } = installNaturalBox(layout, view)
  const { roomR } = installGeometry(layout, view)
  const { right, above, below } = AROUND_INSTALLATION
  const left = AROUND_INSTALLATION.left + installLeftLabels(layout)
  const signs = Math.max(0, ...view.outside.map((item) => outsideWidth(item) + 5))
  // Signs hang beside the wall, where parts may reach past it already.
  const outside = (scale: number) =>
    signs > 0 ? Math.max(0, signs - (x1 - roomR) / scale + FRONT_BAND) : 0
  const width = (scale: number) =>
    left + (x1 - x0) / scale + 2 * FRONT_BAND + outside(scale) + right
  return {
    width,
    height: (scale) => above + y1 / scale + 2 * FRONT_BAND + below,
    place: (scale, available) => {
      const spare = Math.max(0, available - width(scale))
      const margin = Math.min(LEADER_MARGIN, spare)
      return {
        scale,
        ox: CONTENT.left + left + (spare + margin) / 2 + FRONT_BAND - x0 / scale,
        oy: CONTENT.top + above + FRONT_BAND + y1 / scale,
      }
    },
  }
}
