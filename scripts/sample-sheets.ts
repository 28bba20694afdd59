// The sheets that `npm run sheets` draws: add a row to `SHEETS_OF_FLAT` for a sheet of each sample flat.

import type { Room } from '../domain/records/room.ts'
import { samplePlan } from '../domain/room/samples.ts'
import { A3, drawFrame, type FrameInfo } from '../domain/sheets/base/frames.ts'
import { drawNotes, drawTitle } from '../domain/sheets/base/notes.ts'
import { Sheet } from '../domain/sheets/base/sheet.ts'
import { symbolSheet } from '../domain/sheets/base/test-symbols.ts'

interface SampleFlat {
  name: string
  rooms: readonly Room[]
}

interface SampleSheet {
  /** Of its files, without their endings. */
  name: string
  /** The SVG document. */
  draw: () => string
}

const FLATS: readonly SampleFlat[] = [{ name: 'samples', rooms: samplePlan.rooms }]

/** The sheets of a flat, by the second half of their names. */
const SHEETS_OF_FLAT: readonly ((flat: SampleFlat) => Record<string, () => string>)[] = [
  () => ({ empty: emptySheet }),
]

/** Sheets that show no flat. */
const OTHER_SHEETS: readonly SampleSheet[] = [
  { name: 'symbols', draw: () => symbolSheet().toString() },
]

export function sampleSheets(): SampleSheet[] {
  const sheetsOfFlats = FLATS.flatMap((flat) =>
    SHEETS_OF_FLAT.flatMap((sheetsOf) => Object.entries(sheetsOf(flat))).map(([name, draw]) => ({
      name: `${flat.name}-${name}`,
      draw,
    })),
  )
  return [...OTHER_SHEETS, ...sheetsOfFlats]
}

/** What a title block prints besides the sheet's title and scale. */
export const SAMPLE_FRAME: Omit<FrameInfo, 'title' | 'scale'> = {
  object: 'г. Казань, ул. Садовая, д. 12, кв. 5',
  brigade: 'Бригада Ивана Петрова',
  date: '12.05.2026',
  sheetNo: 1,
  sheets: 1,
}

function emptySheet(): string {
  const sheet = new Sheet(A3.width, A3.height)
  drawFrame(sheet, { ...SAMPLE_FRAME, title: 'Пустой лист', scale: '—' })
  drawTitle(sheet, 26, 15, 'Пустой лист')
  drawNotes(sheet, 26, 30, 88, [{ text: 'Все размеры — в миллиметрах.' }])
  return sheet.toString()
}
