// The purchase list's row on the project screen: says how far buying has got, and opens the list.

import { useRouter } from 'expo-router'
import { StyleSheet, View } from 'react-native'
import { Icon } from '../../ui/icon'
import { ListRow } from '../../ui/list-row'
import { colors, radius } from '../../ui/theme'
import { entrySubtitle } from './texts'
import { usePurchases } from './use-purchases'

export function PurchasesEntry({ projectId }: { projectId: string }) {
  const router = useRouter()
  const { cache, net } = usePurchases(projectId)
  return (
    <ListRow
      title="Закупка"
      subtitle={entrySubtitle(cache?.purchases ?? null, net === 'none')}
      left={
        <View style={styles.icon}>
          <Icon name="bag" color={colors.primary} />
        </View>
      }
      onPress={() =>
        router.navigate({ pathname: '/projects/[projectId]/purchases', params: { projectId } })
      }
    />
  )
}

const styles = StyleSheet.create({
  icon: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.primarySoft,
    borderRadius: radius.md,
  },
})
