// Titles are drawn in upper case in oblique drawing lettering. That face holds few characters:
// a title with one that it lacks is drawn wholly in the fallback face, never in a mixture.

import type { TextStyle } from 'react-native'
import { colors, family } from './theme'

const COVERED =
  /^[ -~\u00a0«»°²³·×А-яЁё\u2010\u2011\u2013\u2014\u2018\u2019\u201c\u201d\u201e•…№\u2212≈]*$/

/** Whether the title face has every character of the text. */
export function draftCovers(text: string): boolean {
  return COVERED.test(text)
}

/** The style of a title; `text` is given when the title is a plain text. */
export function titleStyle(size: number, text?: string): TextStyle {
  const lineHeight = Math.round(size * 1.2)
  if (text !== undefined && !draftCovers(text)) {
    return {
      fontFamily: family.titleFallback,
      // The fallback runs wider than the drawing lettering.
      fontSize: Math.round(size * 0.82),
      lineHeight,
      letterSpacing: 0,
      textTransform: 'uppercase',
    }
  }

  return {
    fontFamily: family.title,
    fontSize: size,
    lineHeight,
    letterSpacing: Math.round(size * 0.4) / 10,
    textTransform: 'uppercase',
    textShadowColor: colors.text,
    textShadowOffset: { width: 0.4, height: 0 },
    textShadowRadius: 0.6,
  }
}
