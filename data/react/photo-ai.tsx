// What the AI saw on a project's wall photos, kept fresh while a screen shows it.

import type {
  PhotoAiDecision,
  PhotoAnalysisView,
  PhotoSuggestion,
} from '@crew/domain/records/photo-ai'
import { useEffect, useMemo } from 'react'
import { isOnline, subscribeOnline } from '../app.ts'
import {
  type PhotoAiCache,
  type PhotoAiService,
  patchCache,
  type QueuedDecision,
  readCache,
  readDecisions,
  roomSuggestions,
  withDecisions,
} from '../photo-ai.ts'
import {
  getNetState,
  kickWatchers,
  type NetState,
  recordDecision,
  subscribeNet,
  watcherKey,
  watchProject,
} from '../photo-ai-watcher.ts'
import { useAuth } from './auth.tsx'
import { useDb, useDbValue } from './records.tsx'
import { useSubscribed } from './subscribed.tsx'

export interface PhotoAi {
  cache: PhotoAiCache | null
  decisions: readonly QueuedDecision[]
  net: NetState
  analysisOf(photoId: string): PhotoAnalysisView | undefined
  suggestionsFor(roomId: string): PhotoSuggestion[]
  decide(photoId: string, index: number, decision: PhotoAiDecision, elementId?: string): void
  /** Has a photo read again; a failure reaches the caller. */
  retry(photoId: string): Promise<void>
}

const NO_DECISIONS: readonly QueuedDecision[] = []

export function usePhotoAi(projectId: string | null | undefined): PhotoAi {
  const { api, brigade } = useAuth()
  const db = useDb()
  const brigadeId = brigade?.id
  const key = brigadeId && projectId ? watcherKey(brigadeId, projectId) : null

  const service = useMemo<PhotoAiService | null>(
    () =>
      brigadeId
        ? {
            list: (project) => api.photoAnalyses(brigadeId, project),
            retry: (photoId) => api.retryPhotoAnalysis(brigadeId, photoId),
            decide: (photoId, index, body) =>
              api.decidePhotoSuggestion(brigadeId, photoId, index, body),
          }
        : null,
    [api, brigadeId],
  )

  useEffect(() => {
    if (!db || !service || !key || !projectId) return
    const release = watchProject(key, db, service, projectId, isOnline)
    const unsubscribe = subscribeOnline(() => isOnline() && kickWatchers())
    return () => {
      release()
      unsubscribe()
    }
  }, [db, service, key, projectId])

  const cache = useDbValue((open) => (projectId ? readCache(open, projectId) : null), null)
  const decisions = useDbValue(readDecisions, NO_DECISIONS)
  const getNet = () => (key ? getNetState(key) : 'idle')
  const net = useSubscribed(subscribeNet, getNet)

  return useMemo<PhotoAi>(
    () => ({
      cache,
      decisions,
      net,
      analysisOf(photoId) {
        const analysis = cache?.analyses.find((one) => one.photoId === photoId)
        return analysis && withDecisions(analysis, decisions)
      },
      suggestionsFor: (roomId) => roomSuggestions(cache, decisions, roomId),
      decide(photoId, index, decision, elementId) {
        if (!db) return
        recordDecision(db, { photoId, index, decision, ...(elementId && { elementId }) })
      },
      async retry(photoId) {
        if (!db || !service || !projectId) return
        patchCache(db, projectId, await service.retry(photoId))
        kickWatchers()
      },
    }),
    [cache, decisions, net, db, service, projectId],
  )
}
