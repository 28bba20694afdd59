import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../records/room.ts'
import { applyDictation } from './apply.ts'
import type { DictationCommand, DictationSizes } from './commands.ts'
import { applyLateReading } from './late-reading.ts'

const inputId = 'input'

function counter(name = 'new'): () => string {
  let count = 0
  return () => `${name}${++count}`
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
  const isLater = (id: string) => id === 'hand'
  return applyLateReading(room, { inputId, written, commands, newId: counter('late'), isLater })
}

/** All but the ids of what the text has added. */
function told({ elements = [], walls, ...room }: Room) {
  const plain = elements.map(({ id, ...element }) =>
    element.source ? element : { id, ...element },
  )
  const ids = new Set(walls.map(({ id }) => id))
  return { ...room, walls: [ids.size, walls.map(({ id: _, ...wall }) => wall)], elements: plain }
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
      'reads other lengths, and two walls more',
      [length(1, 3200), length(2, 2800)],
      [length(1, 3020), length(2, 2800), length(4, 3000)],
    ],
  ])('%s, and leaves the room as if it had come at once', (_, written, commands) => {
    const newId = counter()
    const atOnce = applyDictation(room, commands, { newId, inputId })
    const first = applyDictation(room, written, { newId, inputId })
    expect(told(late(first, written, commands))).toEqual(told(atOnce))
  })

  it('leaves alone what was measured since on a wall of which the rules had read nothing', () => {
    const byHand: WallElement = { id: 'hand', type: 'window', wallId: 'w1', width: 900 }
    const since = { ...room, elements: [...room.elements!, byHand] }
    const [, , kept, added] = late(since, [], [window]).elements!
    expect(kept).toEqual(byHand)
    expect(added).toMatchObject({ type: 'window', wallId: 'w1', width: 1400 })
  })

  it.each([
    ['first', 'a', 'd', ['b', 'c', 'd']],
    ['third', 'c', 'd', ['a', 'b', 'd']],
    ['told', 'd', undefined, ['a', 'b', 'c']],
  ])('finds the wall that it tells of when the %s one was removed since', (_, gone, told, left) => {
    const lengths = [3200, 2800, 3200, 2900].map((mm, i) => length(i + 1, mm))
    const onLast = (sizes: DictationSizes) => ({ ...thing('window', sizes), wall: 4 })
    const written = [...lengths, onLast({ width: 1400 })]
    const bare = { id: 'room', name: 'Кухня', walls: ['a', 'b', 'c', 'd'].map((id) => ({ id })) }
    const { walls, elements } = applyDictation(bare, written, { newId: counter(), inputId })
    const since: Room = {
      ...bare,
      walls: walls.filter(({ id }) => id !== gone),
      elements: elements!.filter(({ wallId }) => wallId !== gone),
    }

    const fuller = [...lengths.slice(0, 3), length(4, 2950), onLast({ elevation: 850 })]
    const after = late(since, written, fuller)
    expect(after.walls.map(({ id }) => id)).toEqual(left)
    expect(after.walls.find(({ id }) => id === told)?.length).toBe(told && 2950)
    expect(after.elements?.map(({ wallId, elevation }) => [wallId, elevation])).toEqual(
      told ? [[told, 850]] : [],
    )
  })

  it('leaves alone what was measured, moved and removed since', () => {
    const lengths = [length(1, 3200), length(2, 2800), length(3, 3000)]
    const {
      walls,
      elements = [],
      ...rest
    } = applyDictation(room, [...lengths, window, door], {
      newId: counter(),
      inputId,
    })
    const [told] = elements.filter(({ wallId, type }) => wallId === 'w1' && type === 'window')
    const moved = { ...told!, offset: 300, width: 1390 }
    const others = elements.filter(({ source }) => !source)
    const byHand = {
      id: 'hand',
      type: 'window',
      wallId: 'w1',
      offset: 2000,
      width: 900,
      height: 1200,
    }
    const since: Room = {
      ...rest,
      walls: [{ ...walls[0]!, length: 3250 }, walls[1]!],
      elements: [...others, moved, byHand as WallElement],
    }

    const withSill = thing('window', { width: 1400, height: 1450, elevation: 850 })
    const commands = [...lengths, withSill, door, smaller, thing('socket', { offset: 900 })]
    expect(late(since, [...lengths, window, door], commands)).toEqual({
      ...since,
      elements: [
        ...others,
        { ...moved, elevation: 850 },
        byHand,
        { id: expect.any(String), type: 'socket', wallId: 'w1', offset: 900, source: told!.source },
      ],
    })
  })
})
