// Elements of one wall that run into each other in ways that can't be built. Always warnings.
// Only measured places count: an element without an offset takes no part.

import type { Room } from '../records/room.ts'
import { ELEMENT_NAMES, elementName } from './element-names.ts'
import type { ResolvedElement } from './elements.ts'
import { ELEMENT_TOLERANCE_MM, type RoomIssue, wallPrefix } from './issues.ts'
import { acceptedElement, OPENING_TYPES } from './kinds.ts'

/**
 * Sorts the placed elements into openings, plumbing fixtures and radiators, then compares kind
 * with kind; other types are not compared. Between two of a kind the issue goes to the later one.
 * Across kinds the order in the room doesn't matter: a fixture answers for hitting an opening, a
 * radiator for hitting an opening or a fixture.
 */
export function overlapIssues(room: Room, elements: readonly ResolvedElement[]): RoomIssue[] {
  // Tests the recorded offset, not the resolved one that `hit` calculates with, because only the
  // recorded one tells whether the place was measured.
  const placed = elements.filter(({ element }) => element.offset !== undefined)
  // An opening also needs a recorded width. A door at 0 without one raises nothing even under a
  // window at 0.
  const openings = placed.filter(
    ({ element }) => OPENING_TYPES.includes(element.type) && element.width !== undefined,
  )
  const accepted = placed.filter(({ element }) => acceptedElement(element))
  // Opening pairs use the wider `openings` list, while fixtures and radiators are held only
  // against accepted openings. A sink in a window known just from a photo therefore gives no
  // issue.
  const acceptedOpenings = openings.filter(({ element }) => acceptedElement(element))
  const fixtures = accepted.filter(({ element }) => element.type === 'plumbing')
  const radiators = accepted.filter(({ element }) => element.type === 'radiator')

  return [
    ...hittingPairs(openings).map(([first, second]) =>
      overlap(room, second, {
        message:
          `${elementName(first.element)} и ${elementName(second.element)} ` +
          'накладываются друг на друга. Проверь расстояния от угла.',
      }),
    ),
    ...fixtures.flatMap((fixture) =>
      acceptedOpenings
        .filter((opening) => hit(fixture, opening))
        .map((opening) => fixtureInOpening(room, fixture, opening)),
    ),
    ...hittingPairs(fixtures).map(([first, second]) =>
      overlap(room, second, {
        field: 'offset',
        message:
          `${elementName(first.element)} и ${elementName(second.element)} ` +
          'накладываются — выводы друг на друге. Проверь расстояния от угла до центра.',
      }),
    ),
    ...radiators.flatMap((radiator) => [
      ...acceptedOpenings
        .filter((opening) => hit(radiator, opening))
        .map((opening) => radiatorInOpening(room, radiator, opening)),
      ...fixtures
        .filter((fixture) => hit(radiator, fixture))
        .map((fixture) =>
          overlap(room, radiator, {
            field: 'offset',
            message: `радиатор и ${elementName(fixture.element)} накладываются. Проверь расстояния от угла.`,
          }),
        ),
    ]),
    ...hittingPairs(radiators).map(([, second]) =>
      overlap(room, second, {
        field: 'offset',
        message: 'два радиатора накладываются друг на друга. Проверь расстояния от угла и ширину.',
      }),
    ),
  ]
}

function fixtureInOpening(
  room: Room,
  fixture: ResolvedElement,
  { element, elevation }: ResolvedElement,
): RoomIssue {
  const name = elementName(fixture.element)
  if (element.type === 'window') {
    // The elevation here is the window's, so it is the sill. A hit already means that the
    // fixture's box reaches above it by more than the tolerance, hence the question about height;
    // in a door only the offset is asked about.
    return overlap(room, fixture, {
      field: 'elevation',
      data: { sillMm: elevation },
      message:
        `${name} попадает в окно — выводы выше подоконника (${elevation} мм от пола). ` +
        'Проверь высоту выводов и расстояние от угла до центра.',
    })
  }
  return overlap(room, fixture, {
    field: 'offset',
    message: `${name} попадает в ${ELEMENT_NAMES[element.type]}. Проверь расстояние от угла до центра.`,
  })
}

function radiatorInOpening(
  room: Room,
  radiator: ResolvedElement,
  { element, elevation: sillMm }: ResolvedElement,
): RoomIssue {
  if (element.type === 'window') {
    const topMm = Math.round(radiator.elevation + radiator.height)
    // Without a recorded height the top rests on a typical one, so the issue points at the
    // elevation instead. A radiator from 300 with no height gets a top of 880 and the field
    // `elevation`.
    return overlap(room, radiator, {
      field: radiator.element.height === undefined ? 'elevation' : 'height',
      data: { topMm, sillMm },
      message:
        `верх радиатора выше подоконника — ${topMm} мм от пола, подоконник ${sillMm} мм. ` +
        'Проверь высоту радиатора и от пола до низа.',
    })
  }
  return overlap(room, radiator, {
    field: 'offset',
    message: `радиатор попадает в ${ELEMENT_NAMES[element.type]}. Проверь расстояние от угла и ширину.`,
  })
}

function overlap(
  room: Room,
  { element }: ResolvedElement,
  what: Pick<RoomIssue, 'field' | 'data' | 'message'>,
): RoomIssue {
  // `message` has to follow the spread, or the text without the wall prefix would replace the full
  // one.
  return {
    code: 'elements_overlap',
    severity: 'warning',
    roomId: room.id,
    wallId: element.wallId,
    elementId: element.id,
    ...what,
    message: wallPrefix(room, element.wallId) + what.message,
  }
}

/** Each element with each later one that it hits. */
function hittingPairs(
  elements: readonly ResolvedElement[],
): [first: ResolvedElement, second: ResolvedElement][] {
  // Slicing from `i + 1` keeps an element from meeting itself and yields each pair once, in list
  // order.
  return elements.flatMap((first, i) =>
    elements
      .slice(i + 1)
      .filter((second) => hit(first, second))
      .map((second): [ResolvedElement, ResolvedElement] => [first, second]),
  )
}

/** Whether two boxes of one wall share more than the tolerance both along the wall and up it. */
function hit(a: ResolvedElement, b: ResolvedElement): boolean {
  // Offsets run along their own wall, so equal numbers on two walls say nothing about a collision.
  if (a.element.wallId !== b.element.wallId) return false

  // The nearer end minus the farther start; negative when there is a gap. Boxes 0 to 1000 and 989
  // to 1989 share 1000 - 989 = 11.
  const along = Math.min(a.offset + a.width, b.offset + b.width) - Math.max(a.offset, b.offset)
  const up =
    Math.min(a.elevation + a.height, b.elevation + b.height) - Math.max(a.elevation, b.elevation)
  // Both must exceed the tolerance: a radiator wholly below a window shares its width, but `up` is
  // not positive.
  return along > ELEMENT_TOLERANCE_MM && up > ELEMENT_TOLERANCE_MM
}
