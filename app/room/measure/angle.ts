// The angle between two walls as the crew enters it: a right one, an inner corner, or a number.
// Degrees inside the room; a right angle that nobody measured is not stored.

export type AngleMode = 'right' | 'reflex' | 'other'

export const ANGLE_MODES: readonly { value: AngleMode; label: string }[] = [
  { value: 'right', label: '90°' },
  { value: 'reflex', label: '270° внутр.' },
  { value: 'other', label: 'Другой' },
]

export function angleMode(angleDeg: number | undefined): AngleMode {
  if (angleDeg === undefined || angleDeg === 90) return 'right'
  return angleDeg === 270 ? 'reflex' : 'other'
}

/** Null for a text that is no angle. */
export function parseAngle(text: string): number | null {
  const written = text.trim().replace(',', '.')
  const angleDeg = Number(written)
  return written !== '' && angleDeg > 0 && angleDeg < 360 ? angleDeg : null
}

export function formatAngle(angleDeg: number): string {
  return String(angleDeg).replace('.', ',')
}
