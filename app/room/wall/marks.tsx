// Marks that stay on a wall between touches: frames around the selected points, and the place that
// waits for a kind from the palette.

import {
  elementAnchor,
  elementBox,
  type WallSpot,
  wallToElevation,
} from '@crew/domain/drawing/dragging/wall-coordinates'
import type { Shape } from '@crew/domain/drawing/shapes'
import { resolveElement } from '@crew/domain/room/elements'
import { View } from 'react-native'
import { toCanvas } from '../../drawing/hit-test'
import { MARK_COLOR, Overlay } from '../../drawing/overlay'
import { painted } from '../../drawing/paint'
import { colors } from '../../ui/theme'
import type { EditorState } from './editor-state'
import type { WallScene } from './wall-gesture'

interface Props {
  scene: WallScene
  /** Of the drawing's texts, mm. */
  textSize: number
}

/**
 * Frames are worked out from the scene on each render, so they follow their points when the room
 * changes. They let touches through to the wall beneath.
 */
export function SelectionFrames({
  selection,
  scene,
  textSize,
}: Props & Pick<EditorState, 'selection'>) {
  const { room, solved, size, viewBox, scale } = scene
  // With textSize 50 the margin is 30, so a box 80 wide gets a frame of 140 mm, which is 14 on the
  // canvas at scale 0.1.
  const margin = 0.6 * textSize
  return selection.map((selectedId) => {
    // An id that is not in the room, or a point that has no resolved place or no box, ends this
    // chain early and gets no frame.
    const element = room.elements?.find(({ id }) => id === selectedId)
    const resolved = element && resolveElement(room, solved, element)
    const box = resolved && elementBox(room, solved, element, elementAnchor(element, resolved))
    if (!box) return null

    // The view is placed by its top left corner, which is the least u but the greatest z, because
    // heights grow upwards on the wall.
    const corner = wallToElevation(size, { u: box.u0 - margin, z: box.z1 + margin })
    const { x: left, y: top } = toCanvas(viewBox, scale, corner)
    return (
      <View
        key={selectedId}
        style={{
          position: 'absolute',
          left,
          top,
          width: (box.u1 - box.u0 + 2 * margin) * scale,
          height: (box.z1 - box.z0 + 2 * margin) * scale,
          borderWidth: 2,
          borderColor: colors.primary,
          borderRadius: (margin / 2) * scale,
          pointerEvents: 'none',
        }}
      />
    )
  })
}

/** The place that a tap marked. */
export function SpotMark({ spot, scene, textSize }: Props & { spot: WallSpot }) {
  const { size, viewBox, scale } = scene
  // The ring and the question mark are both drawn around zero; the shift below carries them to the
  // spot together.
  const ring: Shape = { kind: 'circle', role: 'note', cx: 0, cy: 0, r: 0.6 * textSize }
  // At -1.1 the text stands above the ring, whose top is at -0.6.
  const question: Shape = {
    kind: 'text',
    role: 'note',
    x: 0,
    y: -1.1 * textSize,
    text: '?',
    size: 0.9 * textSize,
    anchor: 'middle',
  }
  const shapes = [
    painted(ring, { fill: 'none', stroke: MARK_COLOR, strokeWidth: 2 }),
    painted(question, { fill: MARK_COLOR, stroke: 'none', strokeWidth: 0 }),
  ]
  const piece = { key: 'spot', shapes, shift: wallToElevation(size, spot) }
  return <Overlay pieces={[piece]} viewBox={viewBox} scale={scale} />
}
