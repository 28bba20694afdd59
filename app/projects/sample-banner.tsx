// Says on the sample project that it is one, and lets the foreman delete it.

import { SAMPLE_BANNER_TEXT } from '@crew/domain/contract/sample-project'
import { Badge } from '../ui/badge'
import { Card } from '../ui/card'
import { Text } from '../ui/text'
import { space, type } from '../ui/theme'
import { DeleteProject } from './delete-project'

interface Props {
  projectId: string
  name: string
}

export function SampleBanner({ projectId, name }: Props) {
  return (
    <Card accent="info" style={{ gap: space.sm, paddingVertical: space.md }}>
      <Badge text="Пример" tone="info" />
      <Text style={type.note}>{SAMPLE_BANNER_TEXT}</Text>
      <DeleteProject
        projectId={projectId}
        title="Удалить пример"
        message={`«${name}» удалится вместе с комнатами, фото и сметой. Ваши объекты не изменятся.`}
        compact
      />
    </Card>
  )
}
