// Line weights in sheet millimetres, colours, and the drawing typeface of every A3 sheet.

export const LW = {
  /** Frames, title blocks, walls in a cut. */
  thick: 0.5,
  /** Outlines of symbols and tables. */
  main: 0.3,
  /** Dimension lines and grids: the default of every stroke. */
  thin: 0.18,
  /** Hatching, leaders, fine details. */
  hair: 0.13,
} as const

export const INK = {
  black: '#1a1a1a',
  gray: '#6b6b6b',
  light: '#a8a8a8',
  socket: '#d0201a',
  wet: '#1f4fd1',
  power: '#a020b0',
  lowVoltage: '#1f4fd1',
  cold: '#1f6fe0',
  hot: '#d42020',
  sewer: '#6b4a2b',
  note: '#d0201a',
} as const

/** Signal and control cables. */
export const CABLE_INK = '#00838f'
/** The supply of 230 V. */
export const POWER_INK = INK.power
export const GAS_INK = '#c99a06'

/** The fill of what covers the lines beneath it. */
export const PAPER = '#fff'

/** The text widths of `glyph-advances.ts` belong to this typeface: whoever shows a sheet loads it. */
export const SHEET_FONT_FAMILY = 'Tevlan Chertezh'
