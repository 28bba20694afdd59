// What the service's AI saw on the wall photos, kept for offline use, and the crew's decisions on it,
// kept until the service has them. A decision counts on the phone at once.

import { photoSuggestions } from '@crew/domain/contract/photo-ai'
import {
  type PhotoAiDecision,
  type PhotoAiDecisionBody,
  PhotoAnalysesResponse,
  type PhotoAnalysisResponse,
  type PhotoAnalysisView,
  type PhotoSuggestion,
} from '@crew/domain/records/photo-ai'
import * as v from 'valibot'
import type { LocalDb } from './db/local-db.ts'
import type { PhotoRecord } from './db/records.ts'
import { ApiRequestError } from './errors.ts'
import { bySchema, type Check, keepAnswer, readParsed, writeParsed } from './parsed-settings.ts'

const PhotoAiCache = v.object({
  ...PhotoAnalysesResponse.entries,
  /** When this content first came. */
  fetchedAt: v.string(),
})
export type PhotoAiCache = v.InferOutput<typeof PhotoAiCache>
const asCache = bySchema(PhotoAiCache)

export interface QueuedDecision {
  photoId: string
  /** Place of the proposed element in the photo's analysis. */
  index: number
  decision: PhotoAiDecision
  /** The wall element made from an accepted proposal. */
  elementId?: string
}

export interface PhotoAiService {
  list(projectId: string): Promise<PhotoAnalysesResponse>
  retry(photoId: string): Promise<PhotoAnalysisResponse>
  decide(photoId: string, index: number, body: PhotoAiDecisionBody): Promise<PhotoAnalysisResponse>
}

const DECISIONS_KEY = 'photoAiDecisions'

function cacheKey(projectId: string): string {
  return `photoAi:${projectId}`
}

// --- The service's last answer ---

export function readCache(db: LocalDb, projectId: string): PhotoAiCache | null {
  return readParsed(db, cacheKey(projectId), asCache)
}

/** Keeps an answer; one that brings nothing new writes nothing and wakes no screen. */
export function writeCache(
  db: LocalDb,
  projectId: string,
  { enabled, analyses }: PhotoAnalysesResponse,
): void {
  keepAnswer(db, cacheKey(projectId), asCache, { enabled, analyses })
}

/** Puts one photo's new analysis into the kept answer. */
export function patchCache(
  db: LocalDb,
  projectId: string,
  { enabled, analysis }: PhotoAnalysisResponse,
): void {
  const cache = readCache(db, projectId)
  if (!cache || !analysis) return

  const isKnown = cache.analyses.some(({ photoId }) => photoId === analysis.photoId)
  const analyses = isKnown
    ? cache.analyses.map((known) => (known.photoId === analysis.photoId ? analysis : known))
    : [...cache.analyses, analysis]
  writeCache(db, projectId, { enabled, analyses })
}

// --- Decisions ---

export function readDecisions(db: LocalDb): readonly QueuedDecision[] {
  return readParsed(db, DECISIONS_KEY, asDecisions) ?? NO_DECISIONS
}

/** Queues a decision in place of an earlier one on the same proposal. */
export function queueDecision(db: LocalDb, decision: QueuedDecision): void {
  const others = readDecisions(db).filter(
    ({ photoId, index }) => photoId !== decision.photoId || index !== decision.index,
  )
  writeParsed(db, DECISIONS_KEY, [...others, decision])
}

/** Sends the queue in order. What the service refuses for good is dropped; other failures end it. */
async function flushDecisions(db: LocalDb, service: PhotoAiService): Promise<void> {
  for (const queued of readDecisions(db)) {
    const { photoId, index, decision, elementId } = queued
    try {
      const answer = await service.decide(photoId, index, {
        decision,
        ...(elementId !== undefined && { elementId }),
      })
      const photo = db.get(photoId)
      if (photo?.entity === 'photo') patchCache(db, photo.data.projectId, answer)
    } catch (error) {
      if (!isRefusedForGood(error)) throw error
    }
    dropDecision(db, queued)
  }
}

function isRefusedForGood(error: unknown): boolean {
  if (!(error instanceof ApiRequestError)) return false
  const { status } = error
  return status >= 400 && status < 500 && status !== 401 && status !== 429
}

/** A decision changed while it was being sent is another one, and stays. */
function dropDecision(db: LocalDb, sent: QueuedDecision): void {
  const rest = readDecisions(db).filter(
    ({ photoId, index, decision, elementId }) =>
      photoId !== sent.photoId ||
      index !== sent.index ||
      decision !== sent.decision ||
      elementId !== sent.elementId,
  )
  writeParsed(db, DECISIONS_KEY, rest.length > 0 ? rest : null)
}

// --- For the screens ---

export async function refreshProject(
  db: LocalDb,
  service: PhotoAiService,
  projectId: string,
): Promise<void> {
  await flushDecisions(db, service)
  writeCache(db, projectId, await service.list(projectId))
}

/** What the AI proposes for a room, with the crew's decisions. */
export function roomSuggestions(
  cache: PhotoAiCache | null,
  decisions: readonly QueuedDecision[],
  roomId: string,
): PhotoSuggestion[] {
  const ofRoom = (cache?.analyses ?? []).filter((analysis) => analysis.roomId === roomId)
  return photoSuggestions(ofRoom, decisions)
}

/** A photo's analysis with the queued decisions laid over its elements. */
export function withDecisions(
  analysis: PhotoAnalysisView,
  decisions: readonly QueuedDecision[],
): PhotoAnalysisView {
  const ofPhoto = decisions.filter(({ photoId }) => photoId === analysis.photoId)
  if (!analysis.result || ofPhoto.length === 0) return analysis

  const elements = analysis.result.elements.map((element) => {
    const queued = ofPhoto.find(({ index }) => index === element.index)
    if (!queued) return element
    const { decision, elementId = element.elementId } = queued
    return { ...element, decision, elementId }
  })
  return { ...analysis, result: { ...analysis.result, elements } }
}

/** True while an answer of the service is due soon. */
export function needsPolling(db: LocalDb, projectId: string): boolean {
  if (readDecisions(db).length > 0) return true
  const cache = readCache(db, projectId)
  if (!cache) return true
  if (!cache.enabled) return false
  if (cache.analyses.some(({ status }) => status === 'pending')) return true

  const analysed = new Set(cache.analyses.map(({ photoId }) => photoId))
  return uploadedPhotos(db, projectId).some(({ id, data }) => data.roomId && !analysed.has(id))
}

/** Photos that the service may analyse: with it, and neither a report's nor a floor plan. */
export function uploadedPhotos(db: LocalDb, projectId: string): PhotoRecord[] {
  return db
    .photos({ projectId })
    .filter(({ uploaded, data }) => uploaded && !data.reportId && !data.kind)
}

const NO_DECISIONS: readonly QueuedDecision[] = []

const asDecisions: Check<QueuedDecision[]> = (value) => (Array.isArray(value) ? value : null)
