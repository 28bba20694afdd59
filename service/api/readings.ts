// What the stand-in AI "sees" on photos: always the same, so that tests can name it.
// No timer runs: how far a reading is follows from the time when it started.

import type { BtiReading } from '@crew/domain/records/floor-plan'
import type { PhotoAnalysisResult, PhotoAnalysisStatus } from '@crew/domain/records/photo-ai'
import type { Context } from '../context.ts'

/** The name under which every stand-in reading goes. */
export const MODEL = 'local service'

export const WALL_PHOTO: PhotoAnalysisResult = {
  elements: [
    { type: 'window', confidence: 0.92, left: 0.25, width: 0.4, note: 'Окно во всю стену' },
    { type: 'radiator', confidence: 0.62, left: 0.3, width: 0.3, note: '' },
    {
      type: 'plumbing',
      fixture: 'toilet',
      installation: true,
      confidence: 0.55,
      left: 0.7,
      width: 0.15,
      note: '',
    },
    { type: 'riser', medium: 'gas', confidence: 0.4, left: 0.9, width: 0.05, note: '' },
  ],
  works: [],
  summary: 'Похоже на наружную стену.',
}

export const FLOOR_PLAN: BtiReading = {
  rooms: [
    { number: '1', name: 'Прихожая', kind: 'hall', areaM2: 6.2 },
    { number: '2', name: 'Кухня', kind: 'kitchen', areaM2: 12 },
    { number: '3', name: 'Комната', kind: 'living', areaM2: 18.4 },
    { number: '4', name: 'Комната', kind: 'bedroom', areaM2: 14.1 },
    { number: '5', name: 'Санузел', kind: 'bathroom', areaM2: 4.3 },
    { number: '6', name: 'Балкон', kind: 'balcony', areaM2: 2.9 },
  ],
  totalAreaM2: 57.9,
  summary: 'План читается хорошо.',
}

type Reader = 'photo' | 'bti' | 'voice'

export function isSwitchedOn({ switches }: Context, reader: Reader): boolean {
  return switches.ai[reader] !== 'disabled'
}

/** How far a reading is, and since when. */
export function readingState(
  { switches, now, readingMs }: Context,
  reader: Reader,
  startedAtMs: number,
): { status: PhotoAnalysisStatus; sinceMs: number } {
  const outcome = switches.ai[reader] ?? 'done'
  const readyAtMs = startedAtMs + (switches.ai.delayMs ?? readingMs)
  if (outcome === 'disabled') return { status: outcome, sinceMs: startedAtMs }
  if (now() < readyAtMs) return { status: 'pending', sinceMs: startedAtMs }
  return { status: outcome, sinceMs: readyAtMs }
}
