// A project's reports and estimate works for its screens.

import { isUnsent, type ReportRecord } from '@crew/data/db/records'
import { NetworkError } from '@crew/data/errors'
import { useAuth } from '@crew/data/react/auth'
import { useDb, useDbValue, useReports, useRooms } from '@crew/data/react/records'
import { useMemo } from 'react'
import { type Refresh, useRefresh } from '../use-refresh'
import { acceptedVersions, readWorks, refreshWorks, type WorksCache } from './model/works-cache'

/** Latest day first; only the user's own, unless asked for all. */
export function useProjectReports(projectId: string | null, mineOnly = true): ReportRecord[] {
  const { me } = useAuth()
  const reports = useReports(projectId)
  const userId = me?.user.id
  return useMemo(
    () => (mineOnly ? reports.filter(({ data }) => data.memberId === userId) : reports),
    [reports, mineOnly, userId],
  )
}

export interface ProjectWorks extends Omit<Refresh, 'error'> {
  /** Null until they were loaded once. */
  cache: WorksCache | null
}

export function useProjectWorks(projectId: string | null): ProjectWorks {
  const { api, brigade } = useAuth()
  const db = useDb()
  const brigadeId = brigade?.id
  const isNew = useDbValue((open) => isUnsent(open.get(projectId ?? '')), false)
  const accepted = useDbValue((open) => acceptedVersions(open, projectId ?? ''), '')
  const sentRooms = useRooms(projectId).filter((room) => !isUnsent(room)).length
  // biome-ignore lint/correctness/useExhaustiveDependencies: a review and a new room change the works
  const load = useMemo(() => {
    if (!db || !brigadeId || !projectId) return null
    const works = (id: string) => api.projectWorks(brigadeId, id)
    return async () => {
      if (isNew) throw new NetworkError() // asked again once the service has the project
      await refreshWorks(db, { works }, projectId)
      return undefined
    }
  }, [accepted, sentRooms, api, brigadeId, db, isNew, projectId])

  const { net, refresh } = useRefresh<never>(load)
  const cache = useDbValue((open) => (projectId ? readWorks(open, projectId) : null), null)
  return { cache, net, refresh }
}
