// Says on the sample project that it is one, and lets the foreman delete it.

import { storage } from '@crew/data/app'
import { deleteProject } from '@crew/data/mutations/projects'
import { useAuth } from '@crew/data/react/auth'
import { SAMPLE_BANNER_TEXT } from '@crew/domain'
import { useRouter } from 'expo-router'
import { Badge } from '../ui/badge'
import { Button } from '../ui/button'
import { Card } from '../ui/card'
import { useConfirm } from '../ui/confirm'
import { Text } from '../ui/text'
import { type } from '../ui/theme'

interface Props {
  projectId: string
  name: string
}

export function SampleBanner({ projectId, name }: Props) {
  const router = useRouter()
  const confirm = useConfirm()
  const { brigade } = useAuth()

  async function ask() {
    const sure = await confirm({
      title: 'Удалить пример?',
      message: `«${name}» удалится вместе с комнатами, фото и сметой. Ваши объекты не изменятся.`,
      confirm: 'Удалить',
      destructive: true,
    })
    if (!sure) return

    const { db, files } = storage()
    await deleteProject(db, files, projectId)
    router.dismissTo('/projects')
  }

  return (
    <Card accent="info">
      <Badge text="Пример" tone="info" />
      <Text style={type.soft}>{SAMPLE_BANNER_TEXT}</Text>
      {brigade?.role === 'foreman' && (
        <Button
          title="Удалить пример"
          variant="danger"
          icon="trash"
          compact
          onPress={() => void ask()}
        />
      )}
    </Card>
  )
}
