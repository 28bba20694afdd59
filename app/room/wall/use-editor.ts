// Runs the wall editor's state: sends it touches and buttons, carries out what a step asks for, and
// turns a finger that rests into a long press. The touch handlers are made once for an editor.

import { uuidv7 } from '@crew/data/ids'
import type { Room } from '@crew/domain/records/room'
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { CanvasTouch } from '../../drawing/canvas-touches'
import { LONG_PRESS_MS } from '../../drawing/drag'
import { LiveState } from '../../drawing/live-state'
import { type EditorEvent, type EditorState, editorStep, FRESH_EDITOR } from './editor-state'
import type { WallScene } from './wall-gesture'

interface Outlet {
  onEdit: (change: (room: Room) => Room) => void
  /** `placed` when the element was just dropped. */
  onOpenElement: (elementId: string, placed: boolean) => void
}

export interface Editor {
  live: LiveState<EditorState>
  send: (event: EditorEvent) => void
}

export function useEditor(scene: WallScene, outlet: Outlet): Editor {
  const latest = useRef({ scene, outlet })
  useLayoutEffect(() => {
    latest.current = { scene, outlet }
  })

  const [{ editor, stop }] = useState(() => {
    const live = new LiveState(FRESH_EDITOR)
    let resting: ReturnType<typeof setTimeout> | undefined

    function send(event: EditorEvent) {
      if (event.kind === 'touch' || event.kind === 'lift' || event.kind === 'cancel') {
        clearTimeout(resting)
      }
      if (event.kind === 'touch') {
        resting = setTimeout(() => send({ kind: 'longPress' }), LONG_PRESS_MS)
      }

      const { state, edit, open } = editorStep(live.get(), event, latest.current.scene)
      live.set(state)
      if (edit) latest.current.outlet.onEdit(edit)
      if (open) latest.current.outlet.onOpenElement(open.elementId, open.placed)
    }
    return { editor: { live, send }, stop: () => clearTimeout(resting) }
  })
  useEffect(() => stop, [stop])
  return editor
}

/** What the finger drops gets an id. */
export function editorEvent(touch: CanvasTouch): EditorEvent {
  return touch.kind === 'lift' ? { ...touch, newId: uuidv7() } : touch
}
