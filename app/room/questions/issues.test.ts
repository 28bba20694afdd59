import type { Room } from '@crew/domain/records/room'
import { analyzeRoom } from '@crew/domain/room/analysis'
import type { RoomIssue } from '@crew/domain/room/issues'
import { describe, expect, it } from 'vitest'
import { issueTarget } from './issue-target'
import { issueText } from './issue-text'

const issue = (fields: Partial<RoomIssue>): RoomIssue => ({
  code: 'wall_length_missing',
  severity: 'error',
  roomId: 'r',
  message: '',
  ...fields,
})

describe('a question leads to where it is answered', () => {
  it.each([
    [{ code: 'points_unchecked' }, { kind: 'elements' }],
    [
      { ceilingLightId: 'lamp', wallId: 'a' },
      { kind: 'ceiling', lightId: 'lamp' },
    ],
    [
      { code: 'photo_suggestion', wallId: 'a' },
      { kind: 'wall', wallId: 'a' },
    ],
    [{ field: 'ceilingHeight' }, { kind: 'measure', focus: 'ceiling' }],
    [
      { field: 'length', wallId: 'a' },
      { kind: 'measure', focus: 'wall:a' },
    ],
    [{ field: 'length' }, { kind: 'measure', focus: 'walls' }],
    [{ field: 'diagonal' }, { kind: 'measure', focus: 'diagonals' }],
    [{ code: 'angles_inconsistent' }, { kind: 'measure', focus: 'walls' }],
    [
      { elementId: 'e', wallId: 'a', field: 'depth' },
      { kind: 'element', elementId: 'e', field: 'depth' },
    ],
    [
      { elementId: 'e', field: 'length' },
      { kind: 'element', elementId: 'e' },
    ],
  ] as const)('%o', (fields, target) => expect(issueTarget(issue(fields))).toEqual(target))
})

describe('a question on its own room’s screen', () => {
  it('leaves out the name of the room', () => {
    const room: Room = {
      id: 'r',
      name: 'Кухня',
      walls: ['a', 'b', 'c', 'd'].map((id) => ({ id, length: 3000 })),
    }
    delete room.walls[1]!.length
    expect(analyzeRoom(room).issues.map((found) => issueText(found, room))).toEqual([
      expect.stringMatching(/^Нет высоты потолка/),
      expect.stringMatching(/^Стена 2: /),
    ])
    expect(issueText(issue({ message: 'кухня: без размеров' }), room)).toBe('Кухня: без размеров')
  })
})
