// How a sheet writes its numbers.

/** To a hundredth of a millimetre, as short as it reads back: 3.93, 420, 0 for −0.004. */
export function svgNumber(value: number): string {
  return String(Math.round(value * 100) / 100)
}
