import { solveRoom } from '@crew/domain/room/solver'
import { expect, it } from 'vitest'
import { photoPosition } from './size-hints'

it.each([
  ['measured', [3800, 3000, 3800, 3000], '0,95 м'],
  ['settled by the others', [undefined, 3000, 4000, 3000], '1 м'],
  ['not known', [undefined, undefined, undefined, undefined], null],
])('a photo tells a place on a wall whose length is %s', (_, lengths, position) => {
  const walls = lengths.map((length, i) => ({ id: `w${i}`, ...(length && { length }) }))
  const hint = { type: 'door', photoId: 'p', index: 0, wallId: 'w0', confidence: 1 } as const
  const solved = solveRoom({ id: 'r', name: 'Зал', walls })
  expect(photoPosition({ ...hint, left: 0.25 }, 'w0', solved)).toBe(position)
  expect(photoPosition({ ...hint, left: 0.25 }, 'w1', solved)).toBeNull()
})
