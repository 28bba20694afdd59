// What the stand-in AI reads from the photos of a flat's official floor plan.

import {
  BTI_PHOTO_KIND,
  type BtiPhotoView,
  type BtiResponse,
} from '@crew/domain/records/floor-plan'
import type { Context } from '../context.ts'
import type { ProjectCall } from '../http/callers.ts'
import { liveRecordsIn, type RecordOf } from '../store/records.ts'
import { restartReading } from './photo-readings.ts'
import { noPhoto } from './photos.ts'
import { FLOOR_PLAN, isSwitchedOn, MODEL, readingState } from './readings.ts'

/**
 * The sheets are listed even while the reading is switched off; the flag beside them tells the app
 * so.
 */
export function floorPlans({ context, project }: ProjectCall): BtiResponse {
  return {
    enabled: isSwitchedOn(context, 'bti'),
    photos: sheetsOf(context, project.id).map((photo) => viewOf(context, photo)),
  }
}

export function readFloorPlanAgain(call: ProjectCall): BtiResponse {
  const { context, project, params } = call
  // The id must belong to a live floor plan photo of this very project. A wall photo or a sheet of
  // another project is refused like an unknown id.
  if (!sheetsOf(context, project.id).some(({ id }) => id === params.photo)) throw noPhoto()

  // Nothing happens to a sheet that has no reading yet; the answer then shows it as pending, as
  // before.
  restartReading(context, params.photo)
  return floorPlans(call)
}

function sheetsOf({ store }: Context, projectId: string): RecordOf<'photo'>[] {
  return liveRecordsIn(store, projectId, 'photo').filter(
    ({ change }) => change.data.kind === BTI_PHOTO_KIND,
  )
}

function viewOf(context: Context, { id, change, uploaded }: RecordOf<'photo'>): BtiPhotoView {
  const reading = context.store.get('reading', id)
  // Without a stored reading there is no state either. The sheet then counts as pending, and its
  // updatedAt is that of the record.
  const state = reading && readingState(context, 'bti', reading.startedAtMs)
  const status = state?.status ?? 'pending'
  const isDone = status === 'done'
  // Model and result are filled only when the reading is done, and the error only when it failed,
  // so they never appear together.
  return {
    photoId: id,
    takenAt: change.data.takenAt,
    uploaded,
    status,
    model: isDone ? MODEL : null,
    error: status === 'failed' ? 'снимок нечёткий.' : null,
    result: isDone ? FLOOR_PLAN : null,
    clientShown: false,
    updatedAt: state ? new Date(state.sinceMs).toISOString() : change.updatedAt,
  }
}
