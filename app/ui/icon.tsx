// The app's line icons on a 24 × 24 grid: strokes only, rounded, at most one circle, which is
// drawn first. An icon never takes touches.

import { StyleSheet } from 'react-native'
import Svg, { Circle, Path } from 'react-native-svg'
import { colors } from './theme'

interface Drawing {
  circle?: [cx: number, cy: number, r: number]
  strokes: string[]
}

const DRAWINGS = {
  back: { strokes: ['M15 5l-7 7 7 7'] },
  chevron: { strokes: ['M9 5l7 7-7 7'] },
  plus: { strokes: ['M12 5v14', 'M5 12h14'] },
  check: { strokes: ['M5 12.5l4.5 4.5L19 7.5'] },
  close: { strokes: ['M6 6l12 12', 'M18 6L6 18'] },
  camera: {
    circle: [12, 13, 3.5],
    strokes: [
      'M4 7.5h3.5l1.8-3h5.4l1.8 3H20a1 1 0 0 1 1 1V18a1 1 0 0 1-1 1H4a1 1 0 0 1-1-1V8.5a1 1 0 0 1 1-1z',
    ],
  },
  alert: { circle: [12, 12, 9], strokes: ['M12 7.5v5.5', 'M12 16.4v.1'] },
  cloudOff: {
    strokes: [
      'M9.2 5.6A6 6 0 0 1 17.4 10 4.5 4.5 0 0 1 20.6 17',
      'M16.5 18.5H7A4.8 4.8 0 0 1 6 9',
      'M3.5 3.5l17 17',
    ],
  },
  upload: { strokes: ['M12 19V5', 'M6 11l6-6 6 6'] },
  trash: {
    strokes: ['M4 7h16', 'M9 7V4h6v3', 'M6 7l1 13h10l1-13'],
  },
  edit: { strokes: ['M5 19l1-4L16.5 4.5l3 3L9 18z', 'M13 19.5h7'] },
  logout: { strokes: ['M14 4H5v16h9', 'M10 12h10.5', 'M17 8.5l3.5 3.5-3.5 3.5'] },
  image: {
    circle: [8.5, 9.5, 1.6],
    strokes: ['M4 5h16v14H4z', 'M4.5 18l5-5 3 3 3.5-4 4 4.5'],
  },
  mic: {
    strokes: [
      'M12 3a3 3 0 0 1 3 3v5a3 3 0 0 1-6 0V6a3 3 0 0 1 3-3z',
      'M5.5 11a6.5 6.5 0 0 0 13 0',
      'M12 17.5V21',
      'M8.5 21h7',
    ],
  },
  stop: { strokes: ['M6 6h12v12H6z'] },
  send: { strokes: ['M21 3L3 10.5l7 3 3 7.5z', 'M21 3L10 13.5'] },
  play: { strokes: ['M7.5 5l11 7-11 7z'] },
  refresh: { strokes: ['M19.5 13.5A7.7 7.7 0 1 1 17.6 6.7L20 9', 'M20 4v5h-5'] },
  lock: { strokes: ['M5.5 11h13v9h-13z', 'M8.5 11V8a3.5 3.5 0 0 1 7 0v3'] },
  clock: { circle: [12, 12, 9], strokes: ['M12 7v5l3.5 2'] },
  report: {
    strokes: ['M8.5 5H5v16h14V5h-3.5', 'M8.5 3.5h7v3.5h-7z', 'M8.5 14l2.5 2.5 4.5-5'],
  },
  bag: { strokes: ['M5.5 7.5L7.5 4h9l2 3.5V20h-13z', 'M5.5 8h13', 'M9 11.5a3 3 0 0 0 6 0'] },
  wallet: {
    strokes: [
      'M18 8V5H5.5A1.5 1.5 0 0 0 4 6.5V18a1.5 1.5 0 0 0 1.5 1.5H19V16',
      'M4 7a1.5 1.5 0 0 0 1.5 1H19v3',
      'M21 11v5h-5a2.5 2.5 0 0 1 0-5z',
    ],
  },
} satisfies Record<string, Drawing>

export type IconName = keyof typeof DRAWINGS

interface Props {
  name: IconName
  size?: number
  color?: string
  strokeWidth?: number
}

export function Icon({ name, size = 22, color = colors.text, strokeWidth = 2 }: Props) {
  const { circle, strokes }: Drawing = DRAWINGS[name]
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeWidth={strokeWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
      style={styles.icon}
    >
      {circle && <Circle cx={circle[0]} cy={circle[1]} r={circle[2]} />}
      {strokes.map((d) => (
        <Path key={d} d={d} />
      ))}
    </Svg>
  )
}

const styles = StyleSheet.create({
  icon: { pointerEvents: 'none', flexShrink: 0 }, // beside a long text a browser would squeeze it
})
