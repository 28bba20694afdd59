import { wallSize } from '@crew/domain/drawing/dragging/wall-coordinates'
import type { Room } from '@crew/domain/records/room'
import { solveRoom } from '@crew/domain/room/solver'
import { describe, expect, it } from 'vitest'
import { setElementField } from '../point-edits'
import { type EditorEvent, type EditorStep, editorStep, FRESH_EDITOR } from './editor-state'
import type { WallScene } from './wall-gesture'

/** Wall `a` is 4 m long and 2.7 m high; a pixel is 10 mm and the canvas begins at its top left. */
const start: Room = {
  id: 'room',
  name: 'Комната',
  ceilingHeight: 2700,
  walls: [4000, 3000, 4000, 3000].map((length, i) => ({ id: 'abcd'.charAt(i), length })),
  elements: [
    { id: 's1', type: 'socket', wallId: 'a', offset: 500, elevation: 300 },
    { id: 's2', type: 'socket', wallId: 'a', offset: 1100, elevation: 350 },
    { id: 's3', type: 'socket', wallId: 'a', offset: 2300, elevation: 300 },
    { id: 'led', type: 'led', wallId: 'a', offset: 1000, width: 1000, elevation: 2400 },
    { id: 'door', type: 'door', wallId: 'a', offset: 3000, width: 900, height: 2000 },
  ],
}
const solved = solveRoom(start)

/** An editor on wall `a`, driven by events. */
class Editor {
  room = start
  state = FRESH_EDITOR
  opened: EditorStep['open'][] = []
  writes = 0

  readonly readOnly: boolean

  constructor(readOnly = false) {
    this.readOnly = readOnly
  }

  send(...events: EditorEvent[]): this {
    for (const event of events) {
      const step = editorStep(this.state, event, this.scene())
      this.state = step.state
      if (step.open) this.opened.push(step.open)
      if (step.edit) {
        this.room = step.edit(this.room)
        this.writes++
      }
    }
    return this
  }

  private scene(): WallScene {
    return {
      room: this.room,
      solved,
      wallId: 'a',
      size: wallSize(this.room, solved, 'a')!,
      viewBox: { x: 0, y: 0, width: 4000, height: 2700 },
      scale: 0.1,
      readOnly: this.readOnly,
    }
  }

  element(id: string) {
    return this.room.elements!.find((element) => element.id === id)
  }
}

/** The finger goes down on a point of the wall, given in millimetres. */
const down = (u: number, z: number): EditorEvent => ({
  kind: 'touch',
  px: { x: u / 10, y: (2700 - z) / 10 },
})
const by = (x: number, y: number): EditorEvent => ({ kind: 'move', by: { x, y } })
const up: EditorEvent = { kind: 'lift', newId: 'new' }
const hold: EditorEvent = { kind: 'hold' }
const longPress: EditorEvent = { kind: 'longPress' }
const tap = (u: number, z: number) => [down(u, z), by(4, 4), up]

describe('a finger on the wall', () => {
  it('drags a point and writes it once, when it lifts', () => {
    const editor = new Editor().send(down(520, 300), hold, by(10, 0), by(40, -37))
    expect(editor.writes).toBe(0)
    editor.send(up)
    expect(editor.writes).toBe(1)
    expect(editor.element('s1')).toMatchObject({ offset: 900, elevation: 670 })

    editor.send({ kind: 'undo' })
    expect(editor.room).toEqual(start)
  })

  it('stretches an LED strip by its end and leaves its start', () => {
    const editor = new Editor().send(down(1990, 2410), hold, by(43, 20), up)
    expect(editor.element('led')).toMatchObject({ offset: 1000, width: 1420, elevation: 2400 })
  })

  it('writes nothing when the screen takes the touch', () => {
    const editor = new Editor().send(down(500, 300), hold, by(40, 0), { kind: 'cancel' }, up)
    expect(editor.room).toBe(start)
    expect(editor.state).toEqual(FRESH_EDITOR)
  })

  it('moves and opens nothing when it swipes from a point without having rested', () => {
    const editor = new Editor().send(down(500, 300), by(10, 0), by(40, -37), up)
    expect(editor.room).toBe(start)
    expect(editor.state).toEqual(FRESH_EDITOR)
  })

  it('opens the card of a tapped point, and closes it when the point is dragged', () => {
    const editor = new Editor().send(...tap(500, 300))
    expect(editor.state.openId).toBe('s1')
    expect(editor.writes).toBe(0)
    editor.send(down(500, 300), hold, by(40, 0))
    expect(editor.state.openId).toBeNull()
  })

  it('opens the screen of a point when the project was archived under it', () => {
    const editor = new Editor(true).send(...tap(500, 300))
    expect(editor.opened).toEqual([{ elementId: 's1', placed: false }])
    expect(editor.writes).toBe(0)
  })
})

describe('placing a new point', () => {
  const chip: EditorEvent = { kind: 'touchChip', type: 'socket', page: { x: 30, y: 500 } }
  const origin: EditorEvent = { kind: 'origin', at: { x: 10, y: 100 } }

  it('drops a kind that was dragged onto the wall, and opens it', () => {
    const editor = new Editor().send(chip, hold, origin, by(160, -180))
    expect(editor.state.touch).toMatchObject({ preview: { element: { id: 'drop-preview' } } })
    editor.send(up)
    expect(editor.element('new')).toMatchObject({ type: 'socket', offset: 1800, elevation: 500 })
    expect(editor.opened).toEqual([{ elementId: 'new', placed: true }])
    expect(editor.send({ kind: 'undo' }).room).toEqual(start)
  })

  it('drops nothing beside the wall', () => {
    const editor = new Editor().send(chip, hold, origin, by(100, -300), by(100, 40), up)
    expect(editor.room).toBe(start)
    expect(editor.state.hint).toBeNull()
  })

  it('drops nothing from a finger that scrolls across the kinds onto the wall', () => {
    const editor = new Editor().send(chip, origin, by(10, -20), by(160, -180), up)
    expect(editor.room).toBe(start)
    expect(editor.state).toEqual(FRESH_EDITOR)
  })

  it('puts a tapped kind at the marked place', () => {
    const editor = new Editor().send(chip, up)
    expect(editor.state.hint).toContain('сначала нажмите место на стене')

    editor.send(...tap(1700, 1200))
    expect(editor.state.spot).toEqual({ u: 1740, z: 1160 })
    editor.send(chip, up)
    expect(editor.element('new')).toMatchObject({ offset: 1740, elevation: 1160 })
    expect(editor.state).toMatchObject({ spot: null, hint: null })
  })

  it('says so where nothing fits, and keeps the place', () => {
    const editor = new Editor()
    editor.room = {
      ...start,
      elements: [{ id: 'w', type: 'opening', wallId: 'a', offset: 0, width: 4000, height: 2700 }],
    }
    editor.send(...tap(2000, 1200), chip, up)
    expect(editor.state.hint).toContain('Здесь не встанет')
    expect(editor.state.spot).not.toBeNull()
    expect(editor.writes).toBe(0)
  })
})

describe('selecting several points', () => {
  const three = () =>
    new Editor().send(down(500, 300), hold, longPress, up, ...tap(1100, 350), ...tap(2300, 300))

  it('begins with a long press; then taps choose, and nothing is dragged', () => {
    const editor = three()
    expect(editor.state.selection).toEqual(['s1', 's2', 's3'])
    editor.send(down(1100, 350), hold, by(60, 0), up)
    expect(editor.state.selection).toEqual(['s1', 's3'])
    editor.send(down(500, 300), hold, longPress, up)
    expect(editor.state.selection).toEqual(['s1', 's3'])
    expect(editor.writes).toBe(0)
    editor.send({ kind: 'endSelection' })
    expect(editor.state).toEqual(FRESH_EDITOR)
  })

  it('is not begun by a finger that drags, however long it has rested before', () => {
    const dragging = new Editor().send(down(500, 300), hold, by(20, 0), longPress)
    expect(dragging.state.selecting).toBe(false)

    const rested = new Editor().send(down(500, 300), hold, longPress, by(20, 0), up)
    expect(rested.element('s1')!.offset).toBe(700)
    expect(rested.state).toMatchObject({ selecting: false, selection: [] })
  })

  it('aligns them in height and at an equal step, each in one step of undo', () => {
    const editor = three().send({ kind: 'align', how: 'row' }, { kind: 'align', how: 'step' })
    expect(editor.element('s2')).toMatchObject({ offset: 1400, elevation: 300 })
    expect(editor.writes).toBe(2)
    expect(editor.send({ kind: 'undo' }, { kind: 'undo' }).room).toEqual(start)
  })
})

describe('undo', () => {
  const offsetOf = (mm: number) => (room: Room) => setElementField(room, 's1', 'offset', mm)

  it('goes back twenty steps', () => {
    const editor = new Editor()
    for (let i = 1; i <= 21; i++) {
      editor.send({ kind: 'edit', change: offsetOf(i) })
    }
    expect(editor.state.undo).toHaveLength(20)
  })

  it('takes one typing back in one step, with what it has stored on its way', () => {
    const editor = new Editor().send(
      { kind: 'edit', change: offsetOf(700) },
      { kind: 'edit', change: offsetOf(1000), typing: 'first' },
      { kind: 'edit', change: offsetOf(1200), typing: 'again' },
    )
    expect(editor.element('s1')!.offset).toBe(1200)
    expect(editor.send({ kind: 'undo' }).element('s1')!.offset).toBe(700)

    editor.send(
      { kind: 'edit', change: offsetOf(1000), typing: 'first' },
      { kind: 'edit', change: offsetOf(700), typing: 'back' },
    )
    expect(editor.element('s1')!.offset).toBe(700)
    expect(editor.send({ kind: 'undo' }).room).toEqual(start)
  })

  it('brings a deleted point back', () => {
    const editor = new Editor().send(...tap(500, 300), { kind: 'delete', id: 's1' })
    expect(editor.element('s1')).toBeUndefined()
    editor.send({ kind: 'undo' })
    expect(editor.room.elements!.at(-1)).toEqual(start.elements![0])
    expect(editor.state.openId).toBe('s1')
  })
})
