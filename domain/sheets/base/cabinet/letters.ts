// Letter heights on the sheet of the water cabinet, in sheet millimetres.

export const TEXT_H = 1.8
export const SMALL_H = 1.6
/** From a pipe's axis to the baseline of a small turned text that is centred on it. */
export const HALF_SMALL = 0.35 * SMALL_H
/** Of dimension chains. */
export const CHAIN_H = 2.2
