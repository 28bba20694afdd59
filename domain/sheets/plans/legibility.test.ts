// Over many flats, no text of a plan sheet lies on another, under a thick line or outside the frame.

import { expect, it } from 'vitest'
import { randomFlat } from '../../design/wiring/test-flats.ts'
import { legibilityFaults } from '../base/test-legibility.ts'
import { socketPlanSheet } from './sockets.ts'

const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }

it('all texts can be read', () => {
  const faults = Array.from({ length: 60 }, (_, seed) => {
    const { rooms } = randomFlat(seed)
    return legibilityFaults(socketPlanSheet(rooms, frame).sheet).map((fault) => `${seed}: ${fault}`)
  })
  expect(faults.flat()).toEqual([])
})
