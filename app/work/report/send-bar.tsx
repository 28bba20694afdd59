// Always in sight under the form: what the report holds so far, what is wrong, and the send button.

import { StyleSheet } from 'react-native'
import { Button } from '../../ui/button'
import { ErrorText } from '../../ui/error-text'
import { Text } from '../../ui/text'
import { type } from '../../ui/theme'
import type { ReportFormState } from './model/form'
import type { Sending } from './use-sending'

interface Props {
  form: ReportFormState
  sending: Sending
  isNew: boolean
}

export function SendBar({ form, sending, isNew }: Props) {
  const works = Object.keys(form.lines).length + form.others.length
  const photos = form.photos.length
  const summary = works > 0 ? `Работ: ${works} · фото: ${photos}` : 'Отметьте, что сделали'
  return (
    <>
      <Text style={[type.note, styles.summary]}>
        {photos === 0 ? `${summary} · нужно фото` : summary}
      </Text>
      <ErrorText text={sending.message} center />
      <Button
        title={isNew ? 'Отправить отчёт' : 'Отправить исправленный'}
        icon="send"
        loading={sending.busy}
        onPress={sending.send}
      />
    </>
  )
}

const styles = StyleSheet.create({ summary: { textAlign: 'center' } })
