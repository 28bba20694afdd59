// The look of the app in numbers: colours, spaces, corners, text sizes and font families.
// Sizes are points. Screens take all of these from here; only drawings and the brand's mark have colours
// of their own.

import { StyleSheet, type ViewStyle } from 'react-native'

export const colors = {
  bg: '#f1f5f9',
  card: '#faf8f2',
  cardPressed: '#efece3',
  /** Recessed panels inside cards. */
  inset: '#f1eee6',
  field: '#ffffff',
  text: '#1b1b1f',
  textSoft: '#363944',
  muted: '#5b6070',
  placeholder: '#8e94a3',
  border: '#c9ced8',
  borderStrong: '#8e94a3',
  primary: '#2448c8',
  primaryPressed: '#1b379c',
  primarySoft: '#e3e8f8',
  primaryTint: '#f1f3fb',
  success: '#15803d',
  successSoft: '#e1f1e4',
  successTint: '#f1f8f0',
  successLine: '#a7d5b2',
  warning: '#b45309',
  warningSoft: '#fbefd6',
  warningTint: '#fdf7e8',
  warningLine: '#e9cd8c',
  danger: '#c4352b',
  dangerSoft: '#f9e4e1',
  dangerTint: '#fcf2f0',
  dangerLine: '#eab1aa',
  /** Texts and icons on one of the strong colours above. */
  onColor: '#ffffff',
  /** Small texts on the soft colours, where the strong ones are too pale to read in the sun. */
  onSuccessSoft: '#137838',
  onWarningSoft: '#ac4f08',
  onDangerSoft: '#bd332a',
  offline: '#363944',
  offlineSoft: '#e4e6ec',
  /** Dims what lies behind a sheet or dialog. */
  scrim: 'rgba(27,27,31,0.5)',
  /** Behind a mark that lies on a photo, and behind a photo that fills the screen. */
  onPhoto: 'rgba(27,27,31,0.75)',
  aroundPhoto: 'rgba(16,17,22,0.97)',
} as const

export const space = { xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 32 } as const

export const radius = { sm: 3, md: 4, lg: 4, pill: 999 } as const

export const font = { small: 14, body: 17, input: 19, title: 22, big: 28 } as const

/** The least height of what a gloved finger must hit. */
export const TOUCH = 52

/** Weight is expressed by the family alone: a phone has no bold cut of a loaded font. */
export const family = {
  text: 'Golos-400',
  bold: 'Golos-600',
  title: 'TevlanChertezh',
  mono: 'TevlanMono',
  titleFallback: 'TevlanMono-Italic',
} as const

/** The surface of cards, rows and dialogs. */
export const sheet = {
  backgroundColor: colors.card,
  borderRadius: radius.lg,
  borderWidth: 1,
  borderColor: colors.border,
  boxShadow: '0 1px 2px rgba(27, 27, 31, 0.08)',
} as const satisfies ViewStyle

export type ToneName = 'ok' | 'warning' | 'error' | 'info' | 'neutral'

interface Tone {
  /** Texts and icons. */
  ink: string
  soft: string
  tint: string
  line: string
}

export const tones: Record<ToneName, Tone> = {
  ok: {
    ink: colors.success,
    soft: colors.successSoft,
    tint: colors.successTint,
    line: colors.successLine,
  },
  warning: {
    ink: colors.warning,
    soft: colors.warningSoft,
    tint: colors.warningTint,
    line: colors.warningLine,
  },
  error: {
    ink: colors.danger,
    soft: colors.dangerSoft,
    tint: colors.dangerTint,
    line: colors.dangerLine,
  },
  info: {
    ink: colors.primary,
    soft: colors.primarySoft,
    tint: colors.primaryTint,
    line: colors.primarySoft,
  },
  neutral: {
    ink: colors.offline,
    soft: colors.offlineSoft,
    tint: colors.inset,
    line: colors.border,
  },
}

/** Ready text styles: `<Text style={type.note}>`. */
export const type = StyleSheet.create({
  title: { fontSize: font.title, lineHeight: 28, fontWeight: '600', color: colors.text },
  strong: { fontSize: font.body, lineHeight: 23, fontWeight: '600', color: colors.text },
  body: { fontSize: font.body, lineHeight: 24, color: colors.text },
  soft: { fontSize: font.body, lineHeight: 24, color: colors.textSoft },
  label: { fontSize: font.small, lineHeight: 19, fontWeight: '600', color: colors.textSoft },
  note: { fontSize: font.small, lineHeight: 20, color: colors.muted },
})
