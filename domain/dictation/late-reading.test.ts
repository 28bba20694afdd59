import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../records/room.ts'
import { applyDictation } from './apply.ts'
import type { DictationCommand, DictationSizes } from './commands.ts'
import { applyLateReading } from './late-reading.ts'

const inputId = 'input'

function counter(): () => string {
  let count = 0
  return () => `new${++count}`
}

function thing(type: WallElement['type'], sizes: DictationSizes, add = false): DictationCommand {
  return { kind: 'element', type, wall: 1, sizes, text: type, ...(add && { add }) }
}

const length = (wall: number, mm: number): DictationCommand => ({
  kind: 'wallLength',
  wall,
  mm,
  text: 'стена',
})

function late(
  room: Room,
  written: readonly DictationCommand[],
  commands: readonly DictationCommand[],
): Room {
  const data = { projectId: 'project', sortOrder: 0, room }
  return applyLateReading(data, { inputId, written, commands, newId: () => 'late' }).room
}

/** All but the ids of what the text has added. */
function told({ elements = [], walls, ...room }: Room) {
  const plain = elements.map(({ id, ...element }) =>
    element.source ? element : { id, ...element },
  )
  return { ...room, walls: walls.map(({ id: _, ...wall }) => wall), elements: plain }
}

const window = thing('window', { width: 1400, height: 1450 })
const smaller = thing('window', { width: 900, height: 1200 })
const door = thing('door', { width: 800 })

describe('an answer of the AI that comes later', () => {
  const room: Room = {
    id: 'room',
    name: 'Кухня',
    walls: [{ id: 'w1' }, { id: 'w2' }],
    elements: [
      { id: 'old window', type: 'window', wallId: 'w2', width: 1000 },
      { id: 'old socket', type: 'socket', wallId: 'w1', offset: 350, elevation: 300 },
    ],
  }

  it.each<[string, DictationCommand[], DictationCommand[]]>([
    ['adds a second window', [window], [window, smaller]],
    ['tells the offset of the window', [window], [window, thing('window', { offset: 900 })]],
    ['corrects one of two windows', [window, smaller], [thing('window', { width: 1500 }), smaller]],
    [
      'finds another of the sockets that the room had',
      [thing('socket', { elevation: 300 })],
      [thing('socket', { elevation: 300 }), thing('socket', { elevation: 300, offset: 360 })],
    ],
    [
      'sees one door in two',
      [door, thing('door', { width: 800, offset: 900 })],
      [door, thing('door', { offset: 900 })],
    ],
    [
      'reads other lengths, and a wall more',
      [length(1, 3200), length(2, 2800)],
      [length(1, 3020), length(2, 2800), length(3, 3000)],
    ],
  ])('%s, and leaves the room as if it had come at once', (_, written, commands) => {
    const newId = counter()
    const atOnce = applyDictation(room, commands, { newId, inputId })
    const first = applyDictation(room, written, { newId, inputId })
    expect(told(late(first, written, commands))).toEqual(told(atOnce))
  })

  it('leaves alone what was measured and removed since', () => {
    const written = [length(1, 3200), length(2, 2800), length(3, 3000), window, door]
    const {
      walls,
      elements = [],
      ...rest
    } = applyDictation(room, written, {
      newId: counter(),
      inputId,
    })
    const since: Room = {
      ...rest,
      walls: [{ ...walls[0]!, length: 3250 }, walls[1]!],
      elements: [
        ...elements.flatMap((element) => {
          if (element.type === 'door') return []
          return element.source ? { ...element, width: 1390 } : element
        }),
        { id: 'by hand', type: 'window', wallId: 'w1', width: 700 },
      ],
    }
    const added = { ...elements.at(-2), id: 'late', width: 900, height: 1200 }
    expect(late(since, written, [...written, smaller])).toEqual({
      ...since,
      elements: [...since.elements!, added],
    })
  })
})
