// The thing in a finger, as both drawings show it: itself, the guides that it keeps to, and a line
// that tells where it is. A move only shifts what is there; React draws a part again when that part
// looks different.

import type { Vec2 } from '@crew/domain/room/geometry'
import { type ReactNode, type RefObject, useState } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { LiveText } from '../platform/live-text'
import { MovingView } from '../platform/moving-view'
import { family, space } from '../ui/theme'
import { calmly, type LiveState, useLive } from './live-state'
import { guideLine, PieceView } from './overlay'
import type { PaintedShape } from './paint'
import { Picture, type PictureProps } from './shape-view'

export interface Held {
  /** The element or light; null for one that the drawing does not have yet. */
  id: string | null
  /** The point of the drawing that the finger places. */
  at: Vec2
  /** The finger, in pixels from the canvas's corner. */
  px: Vec2
  label: string
  /** What the thing keeps to; may be empty. */
  snaps: string
  /** Where each of its guides stands; null for one that holds nothing now. */
  guides: readonly (Vec2 | null)[]
  /** What those guides look like; the same for the whole drag. */
  guideLines: () => readonly Line[]
  /** Another look has another key. */
  lookKey: string
  look: () => HeldLook
}

/** From one point to the other; both are counted from the guide's place. */
export type Line = readonly [from: Vec2, to: Vec2]

export interface HeldLook {
  shapes: readonly PaintedShape[]
  /** Where the placed point is among the shapes as they stand. */
  origin: Vec2
}

export interface HeldSource<State> {
  live: LiveState<State>
  /** Null while a finger holds nothing. */
  read: (state: State) => Held | null
}

/** Many views ask about one move; it is worked out for the first of them. */
export function heldSource<State>(
  live: LiveState<State>,
  read: (state: State) => Held | null,
): HeldSource<State> {
  let last: { state: State; held: Held | null } | undefined
  return {
    live,
    read(state) {
      if (!last || last.state !== state) last = { state, held: read(state) }
      return last.held
    },
  }
}

/** Puts the view where `place` says while a finger holds the thing. */
export function Following<State>({
  live,
  read,
  place,
  children,
  style,
}: HeldSource<State> & {
  place: (held: Held) => Vec2 | null
  children: ReactNode
  style?: ViewStyle
}) {
  const placeNow = () => {
    const held = read(live.get())
    return held && place(held)
  }
  return (
    <MovingView subscribe={live.subscribe} place={placeNow} {...(style && { style })}>
      {children}
    </MovingView>
  )
}

/** The drawing without the thing in the finger, which is shown above it. */
export function StillPicture<State>({ live, read, ...picture }: HeldSource<State> & PictureProps) {
  const hiddenId = useLive(live, (state) => read(state)?.id ?? null)
  return <Picture {...picture} hiddenId={hiddenId} />
}

interface PartProps<State> extends HeldSource<State> {
  scale: number
  /** Where a point of the drawing is from the parent's corner, in pixels. */
  toPx: (point: Vec2) => Vec2
}

/** The thing and its guides. */
export function HeldThing<State>(props: PartProps<State>) {
  const { live, read, scale, toPx } = props
  return (
    <>
      <Guides {...props} />
      <Following live={live} read={read} place={({ at }) => toPx(at)}>
        <Thing live={live} read={read} scale={scale} />
      </Following>
    </>
  )
}

export function Guides<State>({ live, read, scale, toPx }: PartProps<State>) {
  const [lines] = useState(() =>
    read(live.get())
      ?.guideLines()
      .map(([from, to]) => guideLine(from, to)),
  )
  return lines?.map((shapes, i) => (
    <Following
      // biome-ignore lint/suspicious/noArrayIndexKey: guides are known by their order
      key={i}
      live={live}
      read={read}
      place={({ guides }) => {
        const at = guides[i]
        return at ? toPx(at) : null
      }}
    >
      <PieceView shapes={shapes} scale={scale} />
    </Following>
  ))
}

/** The thing alone, with its placed point in the parent's corner. */
export function Thing<State>({ live, read, scale }: HeldSource<State> & { scale: number }) {
  useLive(live, (state) => read(state)?.lookKey)
  const look = read(live.get())?.look()
  if (!look) return null

  const { x, y } = look.origin
  return (
    <View style={{ position: 'absolute', left: -x * scale, top: -y * scale }}>
      <PieceView shapes={look.shapes} scale={scale} />
    </View>
  )
}

interface LabelProps<State> extends HeldSource<State> {
  /** Of the canvas, in pixels. */
  height: number
  /** How much of that height is in sight. */
  inSight: RefObject<number>
}

/** Tells, along the lower edge of what is seen of a drawing, where the thing is. */
export function HeldLabel<State>({ live, read, height, inSight }: LabelProps<State>) {
  const text = (line: 'label' | 'snaps') => () => read(live.get())?.[line] ?? ''
  const [subscribe] = useState(() => calmly(live.subscribe))
  return (
    <Following
      live={live}
      read={read}
      place={() => ({ x: 0, y: Math.min(0, inSight.current - height) })}
      style={styles.canvas}
    >
      <View style={styles.band}>
        <LiveText subscribe={subscribe} read={text('label')} style={styles.label} />
        <LiveText subscribe={subscribe} read={text('snaps')} style={styles.snaps} />
      </View>
    </Following>
  )
}

const styles = StyleSheet.create({
  canvas: { width: '100%', height: '100%' },
  band: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: space.sm,
    paddingVertical: space.xs,
    backgroundColor: 'rgba(15,23,42,0.88)',
  },
  label: { fontSize: 13, lineHeight: 18, fontFamily: family.mono, color: '#ffffff' },
  snaps: { fontSize: 12, lineHeight: 16, fontFamily: family.text, color: '#fecdd3' },
})
