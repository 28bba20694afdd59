// Dictated texts that the rules read only in part, offered to the AI for another reading.

import { parseDictation } from '@crew/domain/dictation/parse'
import type { MeasurementInput } from '@crew/domain/records/sync'
import { StyleSheet, View } from 'react-native'
import { Button } from '../../ui/button'
import { Text } from '../../ui/text'
import { sheet, space, type } from '../../ui/theme'

interface Props {
  inputs: readonly MeasurementInput[]
  offline: boolean
  onParse: (input: MeasurementInput) => void
}

export function AiInputs({ inputs, offline, onParse }: Props) {
  return (
    <View style={styles.list}>
      <Text style={type.strong}>В записях есть непонятое</Text>
      {inputs.map((input) => (
        <View key={input.id} style={styles.input}>
          <Text numberOfLines={3} style={type.soft}>{`«${input.text}»`}</Text>
          <Text numberOfLines={2} style={type.note}>{`Не понял: ${unread(input.text)}`}</Text>
          <Button
            title="Разобрать через ИИ"
            about={`«${input.text}»`}
            variant="secondary"
            compact
            disabled={offline}
            onPress={() => onParse(input)}
          />
        </View>
      ))}
      {offline && (
        <Text style={type.note}>Нужна связь: разберём через ИИ, когда появится сеть.</Text>
      )}
    </View>
  )
}

function unread(text: string): string {
  const { unknown, problems } = parseDictation(text)
  return [...unknown, ...problems.map((problem) => problem.text)]
    .map((piece) => `«${piece}»`)
    .join(', ')
}

const styles = StyleSheet.create({
  list: { gap: space.sm },
  input: { ...sheet, gap: space.sm, padding: space.md },
})
