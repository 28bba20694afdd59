// What tests of schemes and lists ask of a drawn sheet.

import type { SheetFrame } from '../base/frames.ts'
import type { Sheet } from '../base/sheet.ts'

export const TEST_FRAME: SheetFrame = {
  object: 'ул. Садовая, 12',
  brigade: 'Бригада',
  date: '12.05.2026',
  sheetNo: 2,
  sheets: 9,
}

export function textsOf({ texts }: Sheet): string[] {
  return texts.map(({ text }) => text)
}
