// The card of one thing that was touched on a drawing: what a tape measures about it, with the buttons
// to delete it, to close the card, and to confirm it as it stands while it waits for the crew's check.

import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Badge } from '../ui/badge'
import { Button } from '../ui/button'
import { Card } from '../ui/card'
import { DeleteButton } from '../ui/delete-button'
import { Text } from '../ui/text'
import { space, type } from '../ui/theme'

interface Props {
  title: string
  unchecked: boolean
  onConfirm: () => void
  /** Leads to all that can be said of the thing. */
  onMore?: () => void
  question: string
  onDelete: () => void
  onClose: () => void
  /** Under the buttons. */
  note: string
  children: ReactNode
}

export function PlacedCard({
  title,
  unchecked,
  onConfirm,
  onMore,
  question,
  onDelete,
  onClose,
  note,
  children,
}: Props) {
  return (
    <Card>
      <View style={styles.head}>
        <Text style={[type.strong, styles.title]}>{title}</Text>
        {unchecked && <Badge text="проверьте" tone="warning" />}
      </View>
      {children}
      <View style={styles.buttons}>
        {unchecked && <Button title="Подтвердить" icon="check" compact onPress={onConfirm} />}
        {onMore && (
          <Button title="Ещё…" variant="secondary" compact allowReadOnly onPress={onMore} />
        )}
        <DeleteButton title="Удалить" question={question} compact onDelete={onDelete} />
        <Button title="Закрыть" variant="ghost" compact allowReadOnly onPress={onClose} />
      </View>
      <Text style={type.note}>{note}</Text>
    </Card>
  )
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  title: { flex: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
})
