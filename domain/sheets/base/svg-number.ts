// How a sheet writes its numbers. A sheet has thousands of them, and engines are slow at writing
// fractions: these come from a table.

/** '' for 0, then '.01', '.02' and so on, without closing zeros. */
const FRACTIONS: readonly string[] = Array.from({ length: 100 }, (_, hundredths) =>
  String(hundredths / 100).slice(1),
)

/** To a hundredth of a millimetre, as short as it reads back: 3.93, 420, 0 for −0.004. */
export function svgNumber(value: number): string {
  const hundredths = Math.round(value * 100)
  const size = Math.abs(hundredths)
  const text = Math.floor(size / 100) + FRACTIONS[size % 100]!
  return hundredths < 0 ? `-${text}` : text
}
