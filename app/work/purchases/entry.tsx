// The purchase list's row on the project screen: says how far buying has got, and opens the list.

import { useRouter } from 'expo-router'
import { IconTile } from '../../ui/icon-tile'
import { ListRow } from '../../ui/list-row'
import { entrySubtitle } from './texts'
import { usePurchases } from './use-purchases'

export function PurchasesEntry({ projectId }: { projectId: string }) {
  const router = useRouter()
  const { cache, net } = usePurchases(projectId)
  return (
    <ListRow
      title="Закупка"
      subtitle={entrySubtitle(cache?.purchases ?? null, net === 'none')}
      left={<IconTile icon="bag" tone="info" />}
      onPress={() =>
        router.navigate({ pathname: '/projects/[projectId]/purchases', params: { projectId } })
      }
    />
  )
}
