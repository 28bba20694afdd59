// The angle between two walls as the crew enters it: a right one, an inner corner, or a number.
// Degrees inside the room; a right angle that nobody measured is not stored.

import type { TextReading } from '../../ui/typed-text'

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

/** An emptied box leaves the angle as it is. */
export function readAngle(text: string): TextReading<number | undefined> {
  const written = text.trim().replace(',', '.')
  if (written === '') return { kind: 'nothing' }
  const angleDeg = Number(written)
  return angleDeg > 0 && angleDeg < 360
    ? { kind: 'value', value: angleDeg }
    : { kind: 'wrong', error: 'Угол — число от 1 до 359' }
}

export function formatAngle(angleDeg: number | undefined): string {
  return angleDeg === undefined ? '' : String(angleDeg).replace('.', ',')
}
