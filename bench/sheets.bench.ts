// Drawing the A3 sheets of a flat of ten rooms.

import { planRoomElevations } from '../domain/sheets/base/elevations/room-pages.ts'
import { roomElevationSheet } from '../domain/sheets/base/elevations/room-sheets.ts'
import { flat } from './flat.ts'
import type { Case } from './measure.ts'

const info = {
  object: 'г. Казань, ул. Садовая, д. 12, кв. 5',
  brigade: 'Бригада Ивана Петрова',
  date: '12.05.2026',
  sheetNo: 1,
  sheets: 30,
}

export const cases: Case[] = [
  {
    name: 'all wall elevations of a 10-room flat',
    run: () =>
      flat.flatMap(({ room }) => {
        const plan = planRoomElevations(room)
        return plan?.pages.map((_, i) => roomElevationSheet(plan, i, info).svg) ?? []
      }),
    goal: { ms: 100 },
  },
]
