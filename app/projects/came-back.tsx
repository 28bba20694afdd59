// Tells on a project that was deleted why it is here again, until its screen is left.

import { storage } from '@crew/data/app'
import type { ProjectRecord } from '@crew/data/db/records'
import { useEffect, useState } from 'react'
import { Notice } from '../ui/notice'

export function CameBack({ project }: { project: ProjectRecord }) {
  const [isNew] = useState(project.cameBack)
  useEffect(() => storage().db.noteReturnSeen(project.id), [project.id])
  if (!isNew) return null

  const text = 'Этот объект удаляли, но в нём успели поработать — поэтому он снова здесь.'
  return <Notice tone="warning" icon="alert" slim text={text} />
}
