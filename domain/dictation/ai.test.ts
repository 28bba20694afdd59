import { describe, expect, it } from 'vitest'
import {
  AI_INVENTED_NUMBER,
  AI_NO_FIXTURE,
  AI_NO_SUCH_WALL,
  checkAiDictation,
  commandKey,
  dictationRoomContext,
  sameCommand,
} from './ai.ts'
import { type DictationCommand, type ElementCommand, TECHPOINT_NOT_DICTATED } from './commands.ts'

const fourWalls = { walls: 4, elements: [] }

function element(command: Partial<ElementCommand>): ElementCommand {
  return { kind: 'element', type: 'window', wall: 2, sizes: {}, text: 'окно', ...command }
}

function wallLength(wall: number, mm: number): DictationCommand {
  return { kind: 'wallLength', wall, mm, text: 'стена' }
}

describe('checkAiDictation', () => {
  it.each<[string, string, DictationCommand]>([
    ['a length said in words', 'стена три метра', wallLength(1, 3000)],
    [
      'a window whose wall was not said',
      'окно на стене 120 на 140',
      element({ sizes: { width: 1200, height: 1400 } }),
    ],
    [
      'what the rules read as well',
      'подвесной унитаз на второй стене',
      element({ type: 'plumbing', fixture: 'toilet', installation: true }),
    ],
    [
      'a width counted in sections',
      'радиатор 10 секций',
      element({ type: 'radiator', sizes: { width: 800, offset: 0 } }),
    ],
  ])('accepts %s', (_, text, command) => {
    expect(checkAiDictation(text, [command], fourWalls)).toEqual({
      commands: [command],
      rejected: [],
    })
  })

  it.each<[string, string, DictationCommand, string]>([
    ['a length nobody said', 'стена три метра', wallLength(1, 3100), AI_INVENTED_NUMBER],
    [
      'a point on a wall nobody said',
      'розетка на стене',
      element({ type: 'socket' }),
      AI_INVENTED_NUMBER,
    ],
    [
      'sections nobody counted',
      'радиатор 10',
      element({ type: 'radiator', sizes: { width: 800 } }),
      AI_INVENTED_NUMBER,
    ],
    ['a wall beyond the last', 'стена 21 3 метра', wallLength(21, 3000), AI_NO_SUCH_WALL],
    ['plumbing without a fixture', 'вывод', element({ type: 'plumbing' }), AI_NO_FIXTURE],
    ['an LED strip', 'подсветка на стене 2', element({ type: 'led' }), TECHPOINT_NOT_DICTATED],
    [
      'a low-voltage socket in disguise',
      'розетка для интернета на стене 2',
      element({ type: 'socket', text: 'розетка' }),
      TECHPOINT_NOT_DICTATED,
    ],
  ])('rejects %s', (_, text, command, message) => {
    expect(checkAiDictation(text, [command], fourWalls)).toEqual({
      commands: [],
      rejected: [{ text: command.text, message }],
    })
  })
})

describe('commandKey and sameCommand', () => {
  it('know a diagonal from either end and a sink without its name', () => {
    const diagonal = { kind: 'diagonal', from: 1, to: 3, mm: 4000, text: '' } as const
    const sink = element({ type: 'plumbing', fixture: 'sink' })

    expect(commandKey({ ...diagonal, from: 3, to: 1 })).toBe(commandKey(diagonal))
    expect(commandKey(element({ type: 'plumbing' }))).toBe(commandKey(sink))
  })

  it('compare values, not texts', () => {
    const one = element({ type: 'socket', sizes: { offset: 300 }, text: 'а' })

    expect(sameCommand(one, { ...one, gang: 1, add: false, text: 'б' })).toBe(true)
    expect(sameCommand(one, { ...one, sizes: { offset: 300, elevation: 300 } })).toBe(false)
    expect(sameCommand(one, { ...one, gang: 2 })).toBe(false)
    expect(sameCommand(wallLength(1, 3000), wallLength(1, 3100))).toBe(false)
  })
})

describe('dictationRoomContext', () => {
  it('numbers walls and leaves out things on walls that are gone', () => {
    const room = {
      id: 'room',
      name: '',
      walls: [{ id: 'a' }, { id: 'b' }],
      elements: [
        { id: '1', type: 'door', wallId: 'b' },
        { id: '2', type: 'window', wallId: 'gone' },
      ] as const,
    }

    expect(dictationRoomContext({ ...room, elements: [...room.elements] })).toEqual({
      walls: 2,
      elements: [{ type: 'door', wall: 2 }],
    })
  })
})
