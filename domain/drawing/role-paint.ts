// The colours of a drawing, on the phone's screen and in an SVG document alike. Stroke widths are
// screen pixels at every scale.

import type { ShapeRole } from './shapes.ts'

/** What a role leaves out is not painted. */
export interface RolePaint {
  /**
   * Becomes a CSS declaration in the SVG style sheet: `cssOf` turns each capital of a key into a
   * hyphen and a small letter, so `strokeWidth` is written as `stroke-width`. A key here must
   * therefore match a CSS property.
   */
  fill?: string
  /**
   * Roles drawn as bare text, such as `note`, leave this out to keep the white halo: a role's rule
   * has two classes and outranks the halo's `.tvd text`.
   */
  stroke?: string
  /**
   * Reaches the texts of a role too and beats the halo's width of 3, so the sheet sets the width
   * again for the roles in `TEXT_FILLS`.
   */
  strokeWidth?: number
  /**
   * Dash, then gap. An approximate shape loses this pattern to the later `.tv-approx` rule of
   * equal weight: an approximate `door-swing` goes from 5 3 to 5 4.
   */
  strokeDasharray?: string
  fontStyle?: 'italic'
}

/**
 * The `Record` type makes a new role fail to compile until it has an entry. Each key ends up in a
 * class name and the fields keep their order: `dimension` gives `.tvd
 * .tv-dimension{fill:none;stroke:#64748b;stroke-width:0.75}`.
 */
export const ROLE_PAINT: Record<ShapeRole, RolePaint> = {
  floor: { fill: '#f8fafc', stroke: 'none' },
  wall: { fill: '#334155', stroke: '#334155', strokeWidth: 1 },
  'wall-face': { fill: '#ffffff', stroke: '#334155', strokeWidth: 1.75 },
  window: { fill: '#ffffff', stroke: '#0369a1', strokeWidth: 1.25 },
  'window-glass': { fill: '#e0f2fe', stroke: '#0369a1', strokeWidth: 1 },
  'window-sill': { fill: '#e2e8f0', stroke: '#475569', strokeWidth: 1 },
  door: { fill: '#fef3c7', stroke: '#92400e', strokeWidth: 1.75 },
  'door-swing': { fill: 'none', stroke: '#b45309', strokeWidth: 1, strokeDasharray: '5 3' },
  opening: { fill: '#ffffff', stroke: '#64748b', strokeWidth: 1.25 },
  radiator: { fill: '#fee2e2', stroke: '#b91c1c', strokeWidth: 1.25 },
  'radiator-fin': { stroke: '#ef4444', strokeWidth: 0.75 },
  riser: { fill: '#dbeafe', stroke: '#1d4ed8', strokeWidth: 1.25 },
  'riser-sewer': { fill: '#e7e5e4', stroke: '#57534e', strokeWidth: 1.25 },
  'riser-gas': { fill: '#fde047', stroke: '#a16207', strokeWidth: 1.25 },
  'riser-shared': { fill: '#e2e8f0', stroke: '#475569', strokeWidth: 1.25 },
  vent: { fill: '#f1f5f9', stroke: '#475569', strokeWidth: 1.25 },
  box: { fill: '#f5f5f4', stroke: '#57534e', strokeWidth: 1.25 },
  hatch: { stroke: '#94a3b8', strokeWidth: 0.75 },
  heating_pipe: { fill: '#fca5a5', stroke: '#dc2626', strokeWidth: 2 },
  socket: { fill: '#ffffff', stroke: '#7c3aed', strokeWidth: 1.25 },
  switch: { fill: '#ffffff', stroke: '#0f766e', strokeWidth: 1.25 },
  light: { fill: '#fef9c3', stroke: '#a16207', strokeWidth: 1.25 },
  plumbing: { fill: '#ecfeff', stroke: '#0e7490', strokeWidth: 1 },
  'water-cold': { fill: '#dbeafe', stroke: '#1d4ed8', strokeWidth: 1.5 },
  'water-hot': { fill: '#fee2e2', stroke: '#dc2626', strokeWidth: 1.5 },
  sewer: { fill: '#e7e5e4', stroke: '#57534e', strokeWidth: 1.5 },
  lowvoltage: { fill: '#ffffff', stroke: '#be185d', strokeWidth: 1.25 },
  led: { fill: '#fde68a', stroke: '#d97706', strokeWidth: 1.5 },
  'ceiling-light': { fill: '#fef9c3', stroke: '#a16207', strokeWidth: 1.25 },
  'ceiling-dot': { fill: '#a16207', stroke: '#a16207', strokeWidth: 1 },
  'junction-box': { fill: '#ffffff', stroke: '#6d28d9', strokeWidth: 1.25 },
  dimension: { fill: 'none', stroke: '#64748b', strokeWidth: 0.75 },
  'dimension-text': { fill: '#1e293b' },
  label: { fill: '#ffffff', stroke: '#0f172a', strokeWidth: 1 },
  corner: { fill: '#2448c8', stroke: '#2448c8', strokeWidth: 1.25 },
  'corner-off': { fill: '#ffffff', stroke: '#8e94a3', strokeWidth: 1.25, strokeDasharray: '3 2' },
  'room-name': { fill: '#0f172a' },
  'room-area': { fill: '#475569' },
  note: { fill: '#b45309', fontStyle: 'italic' },
}

/** Texts whose colour is not the fill of their role. */
export const TEXT_FILLS = {
  label: '#0f172a',
  corner: '#fff',
  'corner-off': '#5b6070',
  plumbing: '#0e7490',
  radiator: '#b91c1c',
  'ceiling-light': '#a16207',
  riser: '#1d4ed8',
  'riser-sewer': '#57534e',
  'riser-gas': '#a16207',
  'riser-shared': '#475569',
} as const satisfies Partial<Record<ShapeRole, string>>

/** What nobody measured or confirmed. */
export const APPROX_TEXT_FILL = '#b45309'
/**
 * Replaces just the two colours of `wall`; the stroke width of 1 still comes from `ROLE_PAINT`,
 * and the dashes from `.tv-approx`.
 */
export const APPROX_WALL = { fill: '#cbd5e1', stroke: '#475569' }
