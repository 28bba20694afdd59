import { describe, expect, it } from 'vitest'
import type { CabinetPort } from '../layout.ts'
import { placeSensors } from './sensors.ts'

const down = (x: number): CabinetPort => ({ water: 'cold', x, y: 0, dir: 'down', label: '' })

describe('placeSensors', () => {
  const sensorsIn = (cabinet: number, ports: readonly CabinetPort[], right: number) => {
    const { width, parts } = placeSensors({ sensors: { wall: 0, cabinet } }, [], ports, right)
    return [width, ...parts.map(({ box }) => box.x0)]
  }

  it.each([
    ['nothing to place', 0, [down(73)], 86, [400]],
    ['the first clear place behind a pipe', 1, [down(73)], 86, [400, 120]],
    ['both ends of the floor by turns', 2, [down(225)], 390, [450, 30, 348]],
    [
      'a wider niche where the floor is full of pipes',
      2,
      [60, 120, 180, 240, 300, 360].map(down),
      340,
      [600, 410, 498],
    ],
  ])('finds %s', (_, count, ports, right, expected) => {
    expect(sensorsIn(count, ports, right)).toEqual(expected)
  })
})
