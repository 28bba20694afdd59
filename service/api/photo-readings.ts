// What the stand-in AI sees on the photos of walls, and what the crew decided about it.

import type {
  PhotoAiDecisionBody,
  PhotoAnalysesResponse,
  PhotoAnalysisResponse,
  PhotoAnalysisView,
} from '@crew/domain/records/photo-ai'
import type { Context } from '../context.ts'
import type { BrigadeCall, ProjectCall } from '../http/callers.ts'
import { Refusal } from '../http/refusal.ts'
import type { PhotoReading } from '../store/model.ts'
import { liveRecordsIn, type RecordOf } from '../store/records.ts'
import { photoFor } from './photos.ts'
import { isSwitchedOn, MODEL, readingState, WALL_PHOTO } from './readings.ts'

/**
 * A photo for which viewOf gives null drops out of the list here, where the answer for a single
 * photo carries the null.
 */
export function wallPhotoReadings({ context, project }: ProjectCall): PhotoAnalysesResponse {
  return {
    enabled: isSwitchedOn(context, 'photo'),
    analyses: liveRecordsIn(context.store, project.id, 'photo').flatMap(
      (photo) => viewOf(context, photo) ?? [],
    ),
  }
}

export function readAgain(call: BrigadeCall): PhotoAnalysisResponse {
  const photo = photoFor(call)
  restartReading(call.context, photo.id)
  return answerFor(call.context, photo)
}

export function decide(call: BrigadeCall & { body: PhotoAiDecisionBody }): PhotoAnalysisResponse {
  const { context, params, body } = call
  const photo = photoFor(call)
  const reading = context.store.get('reading', photo.id)
  // The view is taken before the decision is stored, because only what the crew can see now may be
  // decided. A pending or failed reading has no result, so every index is refused then.
  const view = viewOf(context, photo)
  // The index from the path is text. Comparing texts lets "0" through but not "00", which would
  // otherwise become a key of its own.
  const isShown = view?.result?.elements.some(({ index }) => String(index) === params.index)
  if (!reading || !isShown) {
    throw new Refusal(404, 'suggestion_not_found', 'Подсказка не найдена.')
  }

  // A second decision on the same element replaces the first; those on the other elements stay.
  const decisions = { ...reading.decisions, [params.index]: body }
  // The start of the reading is left alone, so deciding does not send it back to pending.
  context.store.put('reading', { ...reading, decisions, decidedAtMs: context.now() })
  // The photo is viewed afresh from the store, so the answer already holds the decision.
  return answerFor(context, photo)
}

/** Starts the reading of an uploaded photo anew; its decisions were about the old one. */
export function restartReading({ store, now }: Context, photoId: string): void {
  const reading = store.get('reading', photoId)
  // There is nothing to restart before a reading exists, and the caller is not told.
  if (!reading) return

  const retries = reading.retries + 1
  // Decisions are keyed by position in the list of elements, so old ones would attach themselves
  // to the elements of the new reading. The count of retries must survive, since resultOf depends
  // on it.
  store.put('reading', { ...reading, startedAtMs: now(), retries, decisions: {} })
}

function answerFor(context: Context, photo: RecordOf<'photo'>): PhotoAnalysisResponse {
  return { enabled: isSwitchedOn(context, 'photo'), analysis: viewOf(context, photo) }
}

/** Null for a photo that shows no wall or is not here yet. */
function viewOf(context: Context, { id, change }: RecordOf<'photo'>): PhotoAnalysisView | null {
  const { roomId = null, wallId } = change.data
  const reading = context.store.get('reading', id)
  if (!wallId || !reading) return null

  // The status is worked out from the start time whenever somebody asks. No stored field has to
  // change for a reading to become done.
  const { status, sinceMs } = readingState(context, 'photo', reading.startedAtMs)
  const isDone = status === 'done'
  // The updatedAt is the later of the state's own time and the last decision, so a decision on a
  // finished reading moves it forward.
  return {
    photoId: id,
    roomId,
    wallId,
    status,
    model: isDone ? MODEL : null,
    createdAt: new Date(reading.createdAtMs).toISOString(),
    updatedAt: new Date(Math.max(sinceMs, reading.decidedAtMs)).toISOString(),
    error: status === 'failed' ? 'слишком темно.' : null,
    result: isDone ? resultOf(reading) : null,
  }
}

function resultOf({ retries, decisions }: PhotoReading): PhotoAnalysisView['result'] {
  // The second retry shows what the app does with a photo on which nothing was found.
  const elements = retries === 2 ? [] : WALL_PHOTO.elements
  // Index and decision are joined to the fixed elements on each view. An element that nobody has
  // decided on gets null for both decision and elementId.
  return {
    ...WALL_PHOTO,
    elements: elements.map((element, index) => ({
      ...element,
      index,
      decision: decisions[index]?.decision ?? null,
      elementId: decisions[index]?.elementId ?? null,
    })),
  }
}
