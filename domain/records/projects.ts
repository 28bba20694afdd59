// Projects as the service's web clients see them: the brigade's list, and one project whole with
// its rooms, photos, estimates and finishes.

import * as v from 'valibot'
import { EstimateSummary } from './estimates.ts'
import { Count, Int } from './fields.ts'
import { ProjectSpec } from './finishes.ts'
import { BTI_PHOTO_KIND, RoomBtiLink } from './floor-plan.ts'
import { MaterialsBuyer } from './purchases.ts'
import { Room } from './room.ts'
import { SegmentPreset, SegmentPresetsOverride } from './segments.ts'

/** One project in the brigade's list. */
export const BrigadeProject = v.object({
  id: v.string(),
  name: v.string(),
  address: v.nullable(v.string()),
  clientName: v.nullable(v.string()),
  updatedAt: v.string(),
  sample: v.optional(v.boolean(), false),
  archived: v.optional(v.boolean()),
  estimates: v.array(EstimateSummary),
})
/**
 * The shape after parsing: `sample` is a boolean here even when the input left it out, while
 * `archived` has no default and may still be undefined.
 */
export type BrigadeProject = v.InferOutput<typeof BrigadeProject>

export const BrigadeProjectsResponse = v.object({ projects: v.array(BrigadeProject) })
export type BrigadeProjectsResponse = v.InferOutput<typeof BrigadeProjectsResponse>

/** Archiving a project, or returning it to work. */
export const UpdateProjectBody = v.object({ archived: v.boolean() })
export type UpdateProjectBody = v.InferOutput<typeof UpdateProjectBody>

/**
 * Returns the project in the same shape as an entry of the list, so a client can put it in place
 * of the old entry.
 */
export const UpdateProjectResponse = v.object({ project: BrigadeProject })
export type UpdateProjectResponse = v.InferOutput<typeof UpdateProjectResponse>

/**
 * `roomId` and `wallId` must be present, with null for no tie to a room or wall. `kind` works the
 * other way: it is absent or equal to BTI_PHOTO_KIND, and null is refused.
 */
export const ProjectPhoto = v.object({
  id: v.string(),
  roomId: v.nullable(v.string()),
  wallId: v.nullable(v.string()),
  contentType: v.string(),
  takenAt: v.string(),
  uploaded: v.boolean(),
  kind: v.optional(v.literal(BTI_PHOTO_KIND)),
})
export type ProjectPhoto = v.InferOutput<typeof ProjectPhoto>

/**
 * Parsing keeps the rooms in the order they came; it neither sorts by `sortOrder` nor compares
 * `id` with the id inside `room`.
 */
export const ProjectRoom = v.object({
  id: v.string(),
  sortOrder: Int,
  room: Room,
  bti: v.optional(RoomBtiLink),
  revision: v.optional(Count),
})
export type ProjectRoom = v.InferOutput<typeof ProjectRoom>

/** The link by which a project's client opens their page. */
export const ClientLink = v.object({ token: v.string(), createdAt: v.string() })
export type ClientLink = v.InferOutput<typeof ClientLink>

/**
 * `link` and `spec` must be sent even when there is none, as null. `archived` and `materialsBuyer`
 * may be missing but not null, so a reader has to handle both forms of absence.
 */
export const ProjectDetails = v.object({
  id: v.string(),
  name: v.string(),
  address: v.nullable(v.string()),
  clientName: v.nullable(v.string()),
  clientPhone: v.nullable(v.string()),
  updatedAt: v.string(),
  sample: v.optional(v.boolean(), false),
  rooms: v.array(ProjectRoom),
  photos: v.array(ProjectPhoto),
  estimates: v.array(EstimateSummary),
  link: v.nullable(ClientLink),
  spec: v.nullable(ProjectSpec),
  archived: v.optional(v.boolean()),
  materialsBuyer: v.optional(MaterialsBuyer),
})
export type ProjectDetails = v.InferOutput<typeof ProjectDetails>

export const ProjectDetailsResponse = v.object({ project: ProjectDetails })
export type ProjectDetailsResponse = v.InferOutput<typeof ProjectDetailsResponse>

/**
 * Without a spec the answer is `{ spec: null }`; an empty object fails, because a nullable key is
 * still required.
 */
export const SpecResponse = v.object({ spec: v.nullable(ProjectSpec) })
export type SpecResponse = v.InferOutput<typeof SpecResponse>

/**
 * All four classes must come complete in `presets`, while `override` holds single fields or null.
 * The classes are spelled out here, so one added to Segment needs a key here too, or parsing drops
 * it.
 */
export const PresetsResponse = v.object({
  override: v.nullable(SegmentPresetsOverride),
  presets: v.object({
    economy: SegmentPreset,
    standard: SegmentPreset,
    comfort: SegmentPreset,
    elite: SegmentPreset,
  }),
})
export type PresetsResponse = v.InferOutput<typeof PresetsResponse>

/**
 * Fields are optional one level deep only: `{ elite: { paintCoats: 3 } }` passes as an override,
 * but a `plaster` must bring both `kind` and `thicknessMm`.
 */
export const PutPresetsBody = v.object({ override: v.nullable(SegmentPresetsOverride) })
export type PutPresetsBody = v.InferOutput<typeof PutPresetsBody>
