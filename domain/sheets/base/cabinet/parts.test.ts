/*
 * Checks the drawn fittings and the visible piece of rail against real layouts from
 * `cabinetLayout`, for a cabinet on the floor and one over an installation. Fittings are drawn one
 * by one, and their extent is read back from the markup that the sheet has collected. The rail
 * tests draw nothing: they compare the box from `seenRail` with the frame and the parts of the
 * same layout.
 */
import { describe, expect, it } from 'vitest'
import { cabinetLayout } from '../../../design/cabinet/cabinet-layout.ts'
import type { CabinetLayout } from '../../../design/cabinet/layout.ts'
import { cabinetWith, PLAIN_ITEMS, TEES } from '../../../design/cabinet/test-cabinets.ts'
import { CABINET_ITEM_KEYS, type CabinetMount } from '../../../records/water-cabinet.ts'
import { boundsOf, contains, inflate, type SheetBox, type SheetPoint } from '../boxes.ts'
import { Sheet } from '../sheet.ts'
import { frontContext } from './front-pen.ts'
import { drawPart } from './parts.ts'
import { seenRail } from './rails.ts'

const SHEET = 9000
/** The small ends of fittings may reach out of their places by so much. */
const SLACK = 15

function everything(mount: CabinetMount): CabinetLayout {
  return cabinetLayout(cabinetWith([...CABINET_ITEM_KEYS]), TEES, { mount })
}

/** What the corners of all rectangles and polygons span. */
function drawnBox({ parts }: Sheet): SheetBox {
  // Markup that has neither a rectangle nor a list of points adds nothing, so it can't make a part
  // count as misplaced.
  const points = parts.flatMap((part): SheetPoint[] => {
    const rect = / x="([-\d.]+)" y="([-\d.]+)" width="([\d.]+)" height="([\d.]+)"/.exec(part)
    if (rect) {
      const [x, y, width, height] = rect.slice(1).map(Number) as [number, number, number, number]
      return [
        [x, y],
        [x + width, y + height],
      ]
    }
    const corners = / points="([^"]*)"/.exec(part)?.[1]?.split(' ') ?? []
    return corners.map((corner) => corner.split(',').map(Number) as [number, number])
  })
  return boundsOf(points)
}

describe('the parts of a cabinet', () => {
  it.each(['floor', 'over_installation'] as const)('stay in their places: %s', (mount) => {
    const misplaced = everything(mount).parts.filter((part) => {
      // A new sheet for each part, or the span would include the parts drawn before it.
      const sheet = new Sheet(SHEET, SHEET)
      const context = frontContext(sheet, { scale: 1, ox: 1000, oy: 5000 }, [])
      drawPart(context, part)
      const { x0, x1, y0, y1 } = part.box
      // Heights grow upwards in the layout but downwards on the sheet, so the upper edge `y1`
      // becomes the smaller `y0`.
      const place = { x0: context.X(x0), x1: context.X(x1), y0: context.Y(y1), y1: context.Y(y0) }
      return !contains(inflate(place, SLACK), drawnBox(sheet))
    })
    // Comparing ids instead of a count makes a failure name the misplaced parts.
    expect(misplaced.map(({ id }) => id)).toEqual([])
  })
})

describe('the piece of a rail that bears its number', () => {
  const railOf = (mount: CabinetMount) => {
    const layout = cabinetLayout(cabinetWith([...PLAIN_ITEMS, 'node_frame:profile']), TEES, {
      mount,
    })
    return { ...layout, rail: seenRail(layout)! }
  }

  it('is the left end of the first rail', () => {
    const { frame, rail } = railOf('floor')
    expect(rail).toMatchObject({ x0: 30, x1: 140, y0: frame!.rails[0]! - 21 })
  })

  it('lies between the fittings that hide that end', () => {
    const { parts, rail } = railOf('over_installation')
    const isHidden = parts.some(
      ({ box }) => box.x0 < rail.x1 && box.x1 > rail.x0 && box.y0 < rail.y1 && box.y1 > rail.y0,
    )
    expect(isHidden).toBe(false)
    // Makes sure that the case means something: a part does begin left of 140 and below the rail's
    // top, where the rail's left end would otherwise be taken.
    expect(parts.some(({ box }) => box.x0 < 140 && box.y0 < rail.y1)).toBe(true)
  })
})
