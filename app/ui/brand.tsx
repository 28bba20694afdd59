// The marks of the app: its logo with the word beside it, the pattern of tools behind every screen,
// and the splash that waits on that pattern.

import { memo } from 'react'
import {
  ActivityIndicator,
  Dimensions,
  Image,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native'
import Svg, { Path, Rect } from 'react-native-svg'
import tile from '../assets/pattern-tools-phone.png'
import { Text } from './text'
import { colors, family, space } from './theme'

/**
 * Backdrop repeats one picture in a grid, and Splash lays a spinner over it. The tile's size here
 * gives the number of copies, their places and their drawn size alike, so the three must keep
 * using it, or gaps and overlaps appear. The logo is drawn from paths, and the lockup sizes its
 * word by the same number as the logo.
 */
const TILE = { width: 480, height: 960 }

/** Covers its parent with the tile; drawn anew only when the window changes its size. */
export const Backdrop = memo(function Backdrop() {
  // This hook is what brings a new drawing; the screen's size below is merely read along with it.
  const window = useWindowDimensions()
  const screen = Dimensions.get('screen')
  // The larger of window and screen counts, so a window smaller than the screen has tiles to spare
  // when it grows. The 1 keeps one column even if both report 0. A screen of 800 by 1280 takes 2
  // columns and 2 rows, so four images.
  const columns = Math.ceil(Math.max(window.width, screen.width, 1) / TILE.width)
  const rows = Math.ceil(Math.max(window.height, screen.height, 1) / TILE.height)

  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.backdrop}>
      {Array.from({ length: columns * rows }, (_, i) => {
        // Fills row by row: with 2 columns, i = 3 stands at left 480 and top 960.
        const left = (i % columns) * TILE.width
        const top = Math.floor(i / columns) * TILE.height
        // Android fades images in by default; a duration of 0 shows the pattern at once.
        return (
          <Image
            key={`${left} ${top}`}
            source={tile}
            fadeDuration={0}
            style={[styles.tile, { left, top }]}
          />
        )
      })}
    </View>
  )
})

/**
 * The backdrop is positioned absolutely, so it takes no room and the spinner is centred as if
 * alone.
 */
export function Splash() {
  return (
    <View style={styles.splash}>
      <Backdrop />
      <ActivityIndicator size="large" color={colors.primary} accessibilityLabel="Загрузка" />
    </View>
  )
}

/** A room on a plan with its open door. */
export function Logo({ size = 64 }: { size?: number }) {
  // Coordinates and strokes count in the view box of 64 units, so `size` scales them together: at
  // 32 the outline of 4.5 is drawn 2.25 wide.
  return (
    <View accessible accessibilityRole="image" accessibilityLabel="Tevlan">
      <Svg width={size} height={size} viewBox="0 0 64 64" fill="none">
        <Rect width={64} height={64} rx={16} fill={colors.primary} />
        <Path
          d="M32 48H48V16H16V48H20"
          stroke="#ffffff"
          strokeWidth={4.5}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
        <Path d="M20 48V35" stroke="#ffffff" strokeWidth={3} strokeLinecap="round" />
        <Path
          d="M20 35A13 13 0 0 1 33 48"
          stroke="#93c5fd"
          strokeWidth={2.5}
          strokeDasharray="3 3"
        />
      </Svg>
    </View>
  )
}

export function LogoLockup({ size = 48 }: { size?: number }) {
  // Read aloud as one image; the parts inside are hidden, or the name would be said again. At size
  // 48 the word is 44.16 high on a line of 52.8, and the multiplier of 1 stops the system's text
  // size from enlarging it out of proportion to the logo.
  return (
    <View accessible accessibilityRole="image" accessibilityLabel="Tevlan" style={styles.lockup}>
      <View aria-hidden importantForAccessibility="no-hide-descendants">
        <Logo size={size} />
      </View>
      <Text
        aria-hidden
        style={[styles.word, { fontSize: size * 0.92, lineHeight: size * 1.1 }]}
        maxFontSizeMultiplier={1}
      >
        Tevlan
      </Text>
    </View>
  )
}

const styles = StyleSheet.create({
  backdrop: { position: 'absolute', inset: 0, overflow: 'hidden', pointerEvents: 'none' },
  tile: { position: 'absolute', width: TILE.width, height: TILE.height },
  splash: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.bg,
  },
  lockup: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  word: {
    paddingRight: 6,
    fontFamily: family.title,
    letterSpacing: 0.5,
    color: colors.text,
    textShadowColor: colors.text,
    textShadowOffset: { width: 0.8, height: 0 },
    textShadowRadius: 0.8,
  },
})
