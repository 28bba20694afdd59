// When a project may only be looked at.

export type ProjectLock = 'archived'

export const READ_ONLY_MESSAGE: Record<ProjectLock, string> = {
  archived: 'Объект в архиве — только просмотр. Верните его в работу, чтобы вносить изменения.',
}

/** Null for a project that can be edited; the sample project always can. */
export function projectLock(project: {
  id: string
  sample?: boolean | undefined
  archived?: boolean | undefined
}): ProjectLock | null {
  return project.archived && !project.sample ? 'archived' : null
}
