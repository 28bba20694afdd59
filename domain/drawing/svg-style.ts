// The style sheet of a drawing in an SVG document. Strokes keep their width at every scale.

import {
  APPROX_TEXT_FILL,
  APPROX_WALL,
  ROLE_PAINT,
  type RolePaint,
  TEXT_FILLS,
} from './role-paint.ts'

/** Class of the root element, under which every rule is scoped. */
export const SVG_ROOT_CLASS = 'tvd'

/** A white halo keeps texts readable over lines. */
const BASE_RULES = [
  '.tvd{font-family:system-ui,-apple-system,"Segoe UI",Roboto,sans-serif}',
  '.tvd *{vector-effect:non-scaling-stroke;stroke-linecap:round;stroke-linejoin:round}',
  '.tvd text{stroke:#fff;stroke-width:3;paint-order:stroke;stroke-linejoin:round}',
]

/** Text colours, and the dashed look of approximate shapes. */
const OVERRIDES = [
  `.tvd text.tv-label{fill:${TEXT_FILLS.label};stroke:#fff;stroke-width:0}`,
  '.tvd polyline.tv-corner{fill:none;stroke-width:2}',
  `.tvd text.tv-corner{fill:${TEXT_FILLS.corner};stroke-width:0}`,
  `.tvd text.tv-corner-off{fill:${TEXT_FILLS['corner-off']};stroke-width:0;stroke-dasharray:none}`,
  textRule('plumbing'),
  textRule('radiator'),
  textRule('riser'),
  textRule('riser-sewer'),
  textRule('riser-gas'),
  textRule('riser-shared'),
  `.tvd circle.tv-junction-box{fill:${ROLE_PAINT['junction-box'].stroke}}`,
  textRule('ceiling-light'),
  '.tvd line.tv-opening{stroke-dasharray:6 3}',
  '.tvd .tv-approx{stroke-dasharray:5 4}',
  '.tvd .tv-hatch.tv-approx,.tvd .tv-radiator-fin.tv-approx{stroke-dasharray:none}',
  `.tvd .tv-wall.tv-approx{fill:${APPROX_WALL.fill};stroke:${APPROX_WALL.stroke}}`,
  `.tvd text.tv-approx{fill:${APPROX_TEXT_FILL};stroke:#fff;stroke-dasharray:none}`,
]

export const SVG_STYLE = [
  ...BASE_RULES,
  ...Object.entries(ROLE_PAINT).map(([role, paint]) => `.tvd .tv-${role}{${cssOf(paint)}}`),
  ...OVERRIDES,
].join('')

function textRule(role: keyof typeof TEXT_FILLS): string {
  return `.tvd text.tv-${role}{fill:${TEXT_FILLS[role]};stroke:#fff;stroke-width:3}`
}

/** "fill:none;stroke:#64748b;stroke-width:0.75" */
function cssOf(paint: RolePaint): string {
  return Object.entries(paint)
    .map(
      ([name, value]) =>
        `${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}:${value}`,
    )
    .join(';')
}
