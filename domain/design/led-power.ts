// The power of an LED strip by the quality class of the renovation, in watts per metre.

import type { Segment } from '../records/segments.ts'

export const LED_WATTS_PER_M: Record<Segment, number> = {
  economy: 4.8,
  standard: 9.6,
  comfort: 14.4,
  elite: 14.4,
}
