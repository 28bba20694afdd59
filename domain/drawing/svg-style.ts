// How each role of a drawing looks in an SVG document. Strokes keep their width at every scale.

import type { ShapeRole } from './shapes.ts'

/** Class of the root element, under which every rule is scoped. */
export const SVG_ROOT_CLASS = 'tvd'

const ROLE_STYLES: Record<ShapeRole, string> = {
  floor: 'fill:#f8fafc;stroke:none',
  wall: 'fill:#334155;stroke:#334155;stroke-width:1',
  'wall-face': 'fill:#ffffff;stroke:#334155;stroke-width:1.75',
  window: 'fill:#ffffff;stroke:#0369a1;stroke-width:1.25',
  'window-glass': 'fill:#e0f2fe;stroke:#0369a1;stroke-width:1',
  'window-sill': 'fill:#e2e8f0;stroke:#475569;stroke-width:1',
  door: 'fill:#fef3c7;stroke:#92400e;stroke-width:1.75',
  'door-swing': 'fill:none;stroke:#b45309;stroke-width:1;stroke-dasharray:5 3',
  opening: 'fill:#ffffff;stroke:#64748b;stroke-width:1.25',
  radiator: 'fill:#fee2e2;stroke:#b91c1c;stroke-width:1.25',
  'radiator-fin': 'stroke:#ef4444;stroke-width:0.75',
  riser: 'fill:#dbeafe;stroke:#1d4ed8;stroke-width:1.25',
  'riser-sewer': 'fill:#e7e5e4;stroke:#57534e;stroke-width:1.25',
  'riser-gas': 'fill:#fde047;stroke:#a16207;stroke-width:1.25',
  'riser-shared': 'fill:#e2e8f0;stroke:#475569;stroke-width:1.25',
  vent: 'fill:#f1f5f9;stroke:#475569;stroke-width:1.25',
  box: 'fill:#f5f5f4;stroke:#57534e;stroke-width:1.25',
  hatch: 'stroke:#94a3b8;stroke-width:0.75',
  heating_pipe: 'fill:#fca5a5;stroke:#dc2626;stroke-width:2',
  socket: 'fill:#ffffff;stroke:#7c3aed;stroke-width:1.25',
  switch: 'fill:#ffffff;stroke:#0f766e;stroke-width:1.25',
  light: 'fill:#fef9c3;stroke:#a16207;stroke-width:1.25',
  plumbing: 'fill:#ecfeff;stroke:#0e7490;stroke-width:1',
  'water-cold': 'fill:#dbeafe;stroke:#1d4ed8;stroke-width:1.5',
  'water-hot': 'fill:#fee2e2;stroke:#dc2626;stroke-width:1.5',
  sewer: 'fill:#e7e5e4;stroke:#57534e;stroke-width:1.5',
  lowvoltage: 'fill:#ffffff;stroke:#be185d;stroke-width:1.25',
  led: 'fill:#fde68a;stroke:#d97706;stroke-width:1.5',
  'ceiling-light': 'fill:#fef9c3;stroke:#a16207;stroke-width:1.25',
  'ceiling-dot': 'fill:#a16207;stroke:#a16207;stroke-width:1',
  'junction-box': 'fill:#ffffff;stroke:#6d28d9;stroke-width:1.25',
  dimension: 'fill:none;stroke:#64748b;stroke-width:0.75',
  'dimension-text': 'fill:#1e293b',
  label: 'fill:#ffffff;stroke:#0f172a;stroke-width:1',
  corner: 'fill:#2448c8;stroke:#2448c8;stroke-width:1.25',
  'corner-off': 'fill:#ffffff;stroke:#8e94a3;stroke-width:1.25;stroke-dasharray:3 2',
  'room-name': 'fill:#0f172a',
  'room-area': 'fill:#475569',
  note: 'fill:#b45309;font-style:italic',
}

/** A white halo keeps texts readable over lines. */
const BASE_RULES = [
  '.tvd{font-family:system-ui,-apple-system,"Segoe UI",Roboto,sans-serif}',
  '.tvd *{vector-effect:non-scaling-stroke;stroke-linecap:round;stroke-linejoin:round}',
  '.tvd text{stroke:#fff;stroke-width:3;paint-order:stroke;stroke-linejoin:round}',
]

/** Text colours, and the dashed look of approximate shapes. */
const OVERRIDES = [
  '.tvd text.tv-label{fill:#0f172a;stroke:#fff;stroke-width:0}',
  '.tvd polyline.tv-corner{fill:none;stroke-width:2}',
  '.tvd text.tv-corner{fill:#fff;stroke-width:0}',
  '.tvd text.tv-corner-off{fill:#5b6070;stroke-width:0;stroke-dasharray:none}',
  '.tvd text.tv-plumbing{fill:#0e7490;stroke:#fff;stroke-width:3}',
  '.tvd text.tv-radiator{fill:#b91c1c;stroke:#fff;stroke-width:3}',
  '.tvd text.tv-riser{fill:#1d4ed8;stroke:#fff;stroke-width:3}',
  '.tvd text.tv-riser-sewer{fill:#57534e;stroke:#fff;stroke-width:3}',
  '.tvd text.tv-riser-gas{fill:#a16207;stroke:#fff;stroke-width:3}',
  '.tvd text.tv-riser-shared{fill:#475569;stroke:#fff;stroke-width:3}',
  '.tvd circle.tv-junction-box{fill:#6d28d9}',
  '.tvd text.tv-ceiling-light{fill:#a16207;stroke:#fff;stroke-width:3}',
  '.tvd line.tv-opening{stroke-dasharray:6 3}',
  '.tvd .tv-approx{stroke-dasharray:5 4}',
  '.tvd .tv-hatch.tv-approx,.tvd .tv-radiator-fin.tv-approx{stroke-dasharray:none}',
  '.tvd .tv-wall.tv-approx{fill:#cbd5e1;stroke:#475569}',
  '.tvd text.tv-approx{fill:#b45309;stroke:#fff;stroke-dasharray:none}',
]

export const SVG_STYLE = [
  ...BASE_RULES,
  ...Object.entries(ROLE_STYLES).map(([role, style]) => `.tvd .tv-${role}{${style}}`),
  ...OVERRIDES,
].join('')
