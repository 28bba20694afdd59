// A work outside the estimate's list: one that the crew names itself, or one that the estimate has lost,
// whose name and unit then stay as they were.

import { ITEM_NAME_MAX } from '@crew/domain/records/item-fields'
import { StyleSheet, View } from 'react-native'
import { Card } from '../../ui/card'
import { Chips } from '../../ui/chips'
import { Field } from '../../ui/field'
import { IconButton } from '../../ui/icon-button'
import { takeFocus } from '../../ui/take-focus'
import { Text } from '../../ui/text'
import { colors, space, type } from '../../ui/theme'
import { AmountField } from './amount-field'
import type { ReportOtherEntry } from './model/form'
import type { OtherPatch } from './model/form-edits'
import { Note } from './note'

const UNITS = ['м²', 'м', 'шт', 'мешок', 'день'].map((unit) => ({ value: unit, label: unit }))

interface Props {
  entry: ReportOtherEntry
  /** The estimates no longer have it. */
  gone: boolean
  roomName: string | null
  error: string | undefined
  /** Just added by its button, to be named at once. */
  isNew: boolean
  onChange: (patch: OtherPatch) => void
  onRemove: () => void
}

export function OtherWorkRow({ entry, gone, roomName, error, isNew, onChange, onRemove }: Props) {
  const { name, unit, quantity, auto, fixed } = entry
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Text style={[type.strong, styles.title]}>{fixed ? name : 'Другая работа'}</Text>
        <IconButton icon="trash" label="Убрать работу" color={colors.danger} onPress={onRemove} />
      </View>
      {fixed ? (
        <Text style={type.note}>
          {[roomName, gone && 'в смете этой работы сейчас нет'].filter(Boolean).join(' · ')}
        </Text>
      ) : (
        <>
          <Field
            {...(isNew && { ref: takeFocus })}
            label="Название работы"
            value={name}
            onChangeText={(text) => onChange({ name: text })}
            maxLength={ITEM_NAME_MAX}
            placeholder="Что сделали, например «Вынос мусора»"
          />
          <Chips
            label="Единица"
            options={UNITS}
            value={unit}
            onChange={(value) => onChange({ unit: value })}
          />
        </>
      )}
      <AmountField
        value={quantity}
        unit={unit}
        label="Сколько сделано"
        placeholder="Сколько"
        auto={auto !== null}
        wrong={!!error}
        onChange={(text) => onChange({ quantity: text })}
      />
      {auto === 'fill' && <Note tone="auto" text="Впишите объём за сегодня" />}
      {error && <Note tone="error" text={error} />}
    </Card>
  )
}

const styles = StyleSheet.create({
  card: { padding: space.md, borderWidth: 2, borderColor: colors.primary },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.sm, marginVertical: -space.xs },
  title: { flex: 1 },
})
