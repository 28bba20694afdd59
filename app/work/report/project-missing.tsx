// What the report screen shows for a project that the chosen brigade does not have: a link may lead
// to a project of another brigade of the user.

import { storageFor } from '@crew/data/app'
import { useAuth } from '@crew/data/react/auth'
import type { MyBrigade } from '@crew/domain/records/account'
import { useRouter } from 'expo-router'
import { useEffect, useState } from 'react'
import { Button } from '../../ui/button'
import { EmptyState } from '../../ui/empty-state'

type Brigade = Pick<MyBrigade, 'id' | 'name'>

/** The user's other brigade whose data on this phone holds the project. */
export function useBrigadeOfProject(projectId: string, isMissing: boolean): Brigade | null {
  const { me, brigade: chosen } = useAuth()
  const [found, setFound] = useState<Brigade | null>(null)
  const brigades = me?.brigades
  const chosenId = chosen?.id

  useEffect(() => {
    setFound(null)
    if (!isMissing || !brigades) return

    let isWanted = true
    async function search(others: readonly Brigade[]) {
      for (const brigade of others) {
        const { db, ready } = storageFor(brigade.id)
        await ready.catch(() => {})
        if (!isWanted) return
        if (db.getLive('project', projectId)) return setFound(brigade)
      }
    }
    void search(brigades.filter(({ id }) => id !== chosenId))
    return () => {
      isWanted = false
    }
  }, [projectId, isMissing, brigades, chosenId])

  return found
}

interface Props {
  projectId: string
  elsewhere: Brigade | null
}

export function ProjectMissing({ projectId, elsewhere }: Props) {
  const router = useRouter()
  const { selectBrigade } = useAuth()

  if (!elsewhere) {
    return (
      <EmptyState
        title="Объект не найден"
        text="Возможно, его удалили или он ещё не загрузился — проверьте сеть."
        action={
          <Button
            title="К объектам"
            variant="secondary"
            onPress={() => router.replace('/projects')}
          />
        }
      />
    )
  }

  const { id, name } = elsewhere
  async function goThere() {
    await selectBrigade(id)
    router.replace({ pathname: '/projects/[projectId]/report', params: { projectId } })
  }
  return (
    <EmptyState
      title={`Объект в бригаде «${name}»`}
      text="Отчёт по нему — в той бригаде."
      action={<Button title={`Перейти в «${name}»`} onPress={() => void goThere()} />}
    />
  )
}
