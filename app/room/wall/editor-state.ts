// What the wall editor remembers and how touches and buttons change it: the touch under way, the
// open or selected points, a marked place and the steps that can be taken back.
// A step may also ask for a change of the room or for a screen; the editor carries that out.

import { alignRow, distribute } from '@crew/domain/drawing/dragging/aligning'
import type { WallSpot } from '@crew/domain/drawing/dragging/wall-coordinates'
import type { ElementType, Room } from '@crew/domain/records/room'
import type { Vec2 } from '@crew/domain/room/geometry'
import type { CanvasTouch } from '../../drawing/canvas-touches'
import { isTap } from '../../drawing/drag'
import type { TypingStep } from '../../ui/typed-text'
import {
  addElement,
  applyUndo,
  commitMoves,
  dropElement,
  type UndoEntry,
  undoFor,
} from '../point-edits'
import {
  type ChipTouch,
  dragChip,
  dragOnWall,
  dropOnWall,
  type IdleTouch,
  isPointTouch,
  type PointTouch,
  touchChip,
  touchWall,
  type WallScene,
  type WallTouch,
  wallPointAt,
} from './wall-gesture'

export interface EditorState {
  touch: WallTouch | null
  /** The point whose card is open. */
  openId: string | null
  /** Taps select points instead of opening them. */
  selecting: boolean
  selection: readonly string[]
  /** A place on the wall that waits for a kind from the palette. */
  spot: WallSpot | null
  hint: string | null
  /** Oldest first. */
  undo: readonly UndoEntry[]
}

export const FRESH_EDITOR: EditorState = {
  touch: null,
  openId: null,
  selecting: false,
  selection: [],
  spot: null,
  hint: null,
  undo: [],
}

/** A change from the open point's card. */
export interface CardEdit {
  change: (room: Room) => Room
  /** Of what was typed into one of its boxes. */
  typing?: TypingStep
}

export type EditorEvent =
  | Exclude<CanvasTouch, { kind: 'touch' | 'lift' }>
  | { kind: 'touch'; px: Vec2 }
  | { kind: 'touchChip'; type: ElementType; page: Vec2 }
  /** The canvas's corner in the window has been measured. */
  | { kind: 'origin'; at: Vec2 }
  /** The finger has rested long enough to select what it touches. */
  | { kind: 'longPress' }
  /** It lifts; an element dropped by that gets `newId`. */
  | { kind: 'lift'; newId: string }
  | { kind: 'align'; how: 'row' | 'step' }
  | { kind: 'endSelection' }
  | ({ kind: 'edit' } & CardEdit)
  | { kind: 'delete'; id: string }
  | { kind: 'closeCard' }
  | { kind: 'undo' }

export interface EditorStep {
  state: EditorState
  edit?: (room: Room) => Room
  /** Opens the element's screen; `placed` when it was just dropped. */
  open?: { elementId: string; placed: boolean }
}

const UNDO_STEPS = 20

/** Whether a finger holds something; the screen and the frame must not scroll then. */
export function isHolding({ touch }: EditorState): boolean {
  return touch !== null && touch.kind !== 'empty' && touch.held
}

export function editorStep(state: EditorState, event: EditorEvent, scene: WallScene): EditorStep {
  const { touch } = state
  switch (event.kind) {
    case 'touch':
      return { state: { ...state, touch: touchWall(scene, event.px) } }
    case 'touchChip':
      return { state: { ...state, touch: touchChip(event.type, event.page) } }
    case 'origin':
      if (touch?.kind !== 'new') return { state }
      return { state: { ...state, touch: { ...touch, origin: event.at } } }
    case 'move':
      return { state: move(state, event.by, scene) }
    case 'hold':
      return { state: scene.readOnly ? state : hold(state) }
    case 'longPress':
      return { state: scene.readOnly ? state : longPress(state) }
    case 'lift':
      return lift(state, event.newId, scene)
    case 'cancel':
      return { state: { ...state, touch: null } }
    case 'align':
      return align(state, event.how, scene)
    case 'endSelection':
      return { state: { ...state, selecting: false, selection: [], hint: null } }
    case 'edit':
      return edit(state, event, scene.room)
    case 'delete':
      return write(state, (room) => dropElement(room, event.id), scene.room)
    case 'closeCard':
      return { state: { ...state, openId: null } }
    case 'undo':
      return undo(state)
  }
}

/** Changes the room, and remembers how to take that back. */
function write(
  state: EditorState,
  change: (room: Room) => Room,
  room: Room,
  typed = false,
): EditorStep {
  const entry = { ...undoFor(room, change(room)), typed }
  const isEmpty = entry.restore.length === 0 && entry.remove.length === 0
  const steps = isEmpty ? state.undo : [...state.undo, entry].slice(-UNDO_STEPS)
  return { state: { ...state, undo: steps }, edit: change }
}

function undo(state: EditorState): EditorStep {
  const last = state.undo.at(-1)
  if (!last) return { state }
  const rest = state.undo.slice(0, -1)
  return { state: { ...state, undo: rest }, edit: (room) => applyUndo(room, last) }
}

/** What a typing stores takes the place of what it has stored before: all of it is one step. */
function edit(state: EditorState, { change, typing }: CardEdit, room: Room): EditorStep {
  const last = state.undo.at(-1)
  if (!typing || typing === 'first' || !last?.typed) {
    return write(state, change, room, typing !== undefined)
  }
  const before = undo(state)
  if (typing === 'back') return before

  const afresh = (now: Room) => change(applyUndo(now, last))
  return { ...write(before.state, change, applyUndo(room, last), true), edit: afresh }
}

function move(state: EditorState, by: Vec2, scene: WallScene): EditorState {
  const { touch, selecting } = state
  if (!touch) return state
  if (touch.kind === 'new') {
    return scene.readOnly ? state : { ...state, touch: dragChip(scene, touch, by) }
  }
  if (touch.kind === 'empty') return { ...state, touch: dragOnWall(scene, touch, by) }

  // While several are being selected, any touch on a point chooses it.
  if (selecting && !touch.held) return state
  const dragged = dragOnWall(scene, touch, by)
  const begins = dragged.held && dragged.moved && !touch.moved
  // A finger that rested long before it dragged has begun to select, and takes that back.
  const afresh = { openId: null, spot: null, selecting: false, selection: [] }
  return { ...state, touch: dragged, ...(begins && afresh) }
}

/** Points stay where they are while several are being selected. */
function hold(state: EditorState): EditorState {
  const { touch, selecting } = state
  if (!touch || touch.kind === 'empty' || selecting) return state
  return { ...state, touch: { ...touch, held: true } }
}

function longPress(state: EditorState): EditorState {
  const { touch, selection } = state
  if (!isPointTouch(touch) || touch.moved) return state
  return {
    ...state,
    touch: { ...touch, longPressed: true },
    openId: null,
    spot: null,
    selecting: true,
    selection: selection.includes(touch.id) ? selection : [...selection, touch.id],
  }
}

function lift(before: EditorState, newId: string, scene: WallScene): EditorStep {
  const { touch } = before
  const state = { ...before, touch: null }
  if (!touch) return { state }
  if (touch.kind === 'new') return liftChip(state, touch, newId, scene)
  if (touch.kind === 'empty') return { state: markSpot(state, touch, scene) }
  return liftPoint(state, touch, scene)
}

function markSpot(state: EditorState, touch: IdleTouch, scene: WallScene): EditorState {
  if (touch.moved || state.selecting || scene.readOnly) return state
  return {
    ...state,
    openId: null,
    spot: wallPointAt(scene, touch.px),
    hint: 'Что поставить здесь? Выберите вид ниже.',
  }
}

function liftPoint(state: EditorState, touch: PointTouch, scene: WallScene): EditorStep {
  const { id, moved, longPressed, result } = touch
  if (scene.readOnly) return moved ? { state } : { state, open: { elementId: id, placed: false } }
  if (result) {
    if (result.blocked) return { state }
    const { offset, elevation, width } = result
    const place = { id, offset, elevation, ...(width !== undefined && { width }) }
    return write(state, (room) => commitMoves(room, [place]), scene.room)
  }
  if (longPressed) return { state }
  if (state.selecting) {
    const others = state.selection.filter((selected) => selected !== id)
    const selected = others.length < state.selection.length
    return { state: { ...state, selection: selected ? others : [...others, id] } }
  }
  return isTap(touch) ? { state: { ...state, spot: null, hint: null, openId: id } } : { state }
}

function liftChip(
  state: EditorState,
  { type, moved, px }: ChipTouch,
  newId: string,
  scene: WallScene,
): EditorStep {
  if (scene.readOnly || (moved && !px)) return { state }
  const at = px ? wallPointAt(scene, px) : state.spot
  if (!at) {
    const hint = 'Перетащите вид на стену или сначала нажмите место на стене.'
    return { state: { ...state, hint } }
  }

  const dropped = dropOnWall(scene, type, at, newId)
  if (!dropped) {
    return { state: { ...state, hint: 'Здесь не встанет — выберите другое место на стене.' } }
  }
  return {
    ...write(
      { ...state, spot: null, hint: null },
      (room) => addElement(room, dropped.element),
      scene.room,
    ),
    open: { elementId: newId, placed: true },
  }
}

function align(state: EditorState, how: 'row' | 'step', scene: WallScene): EditorStep {
  const { room, solved, wallId } = scene
  const { selection } = state
  const { moves, adjusted } =
    how === 'row'
      ? alignRow(room, wallId, selection, { kind: 'height' }, { solved })
      : distribute(room, wallId, selection, { solved })
  if (moves.length === 0) {
    const hint = how === 'step' ? 'Равный шаг — выберите хотя бы три точки.' : null
    return { state: { ...state, hint } }
  }

  const hint = adjusted.length > 0 ? 'Часть точек сдвинули к краю проёма — внутрь не встают.' : null
  return write({ ...state, hint }, (current) => commitMoves(current, moves), room)
}
