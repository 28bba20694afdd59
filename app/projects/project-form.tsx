// Creates a project or, given `projectId`, edits and deletes one. What the user types is taken from
// the record once, when the screen opens.

import { storage } from '@crew/data/app'
import { createProject, updateProject } from '@crew/data/mutations/projects'
import { useProject, useProjectLock } from '@crew/data/react/records'
import { PROJECT_TEXT_MAX } from '@crew/domain/records/sync'
import { useLocalSearchParams, useRouter } from 'expo-router'
import { useRef, useState } from 'react'
import { Button } from '../ui/button'
import { Card, CardTitle } from '../ui/card'
import { Field } from '../ui/field'
import { useLeaveQuestion } from '../ui/leave-question'
import { Screen } from '../ui/screen'
import { leadingTo } from '../ui/take-focus'
import { Text, type TextInputHandle } from '../ui/text'
import { tooLong } from '../ui/text-limit'
import { type } from '../ui/theme'
import { DeleteProject } from './delete-project'

const FIELDS = ['name', 'address', 'clientName', 'clientPhone'] as const

export function ProjectFormScreen() {
  const router = useRouter()
  const { projectId } = useLocalSearchParams<{ projectId?: string }>()
  const project = useProject(projectId)
  const lock = useProjectLock(projectId)

  const [name, setName] = useState(project?.data.name ?? '')
  const [address, setAddress] = useState(project?.data.address ?? '')
  const [clientName, setClientName] = useState(project?.data.clientName ?? '')
  const [clientPhone, setClientPhone] = useState(project?.data.clientPhone ?? '')
  const [error, setError] = useState<string | null>(null)
  const fields = { name, address, clientName, clientPhone }
  const settle = useLeaveQuestion(
    FIELDS.some((field) => fields[field].trim() !== (project?.data[field] ?? '')),
  )
  const nameField = useRef<TextInputHandle>(null)
  const addressField = useRef<TextInputHandle>(null)
  const clientField = useRef<TextInputHandle>(null)
  const phoneField = useRef<TextInputHandle>(null)
  const boxes = {
    name: nameField,
    address: addressField,
    clientName: clientField,
    clientPhone: phoneField,
  }

  function save() {
    if (!name.trim()) {
      setError('Нужно название, например «Садовая 12, кв. 5».')
      nameField.current?.focus()
      return
    }
    const long = FIELDS.find((field) => tooLong(fields[field], PROJECT_TEXT_MAX[field]))
    if (long) return boxes[long].current?.focus()

    if (!settle()) return
    const { db } = storage()
    if (project) {
      updateProject(db, project.id, fields)
      if (router.canGoBack()) router.back()
      else router.replace('/projects')
    } else {
      const id = createProject(db, fields)
      router.replace({ pathname: '/projects/[projectId]', params: { projectId: id } })
    }
  }

  return (
    <Screen
      title={project ? 'Объект' : 'Новый объект'}
      back="/projects"
      lock={lock}
      footer={<Button title={project ? 'Сохранить' : 'Создать объект'} onPress={save} />}
    >
      <Field
        ref={nameField}
        label="Название"
        value={name}
        onChangeText={(text) => {
          setName(text)
          setError(null)
        }}
        error={error}
        maxLength={PROJECT_TEXT_MAX.name}
        placeholder="Например, «Садовая 12, кв. 5»"
        autoCapitalize="sentences"
        autoFocus={!project}
        {...leadingTo(addressField)}
      />
      <Field
        ref={addressField}
        label="Адрес"
        value={address}
        onChangeText={setAddress}
        maxLength={PROJECT_TEXT_MAX.address}
        placeholder="Улица, дом, квартира"
        autoCapitalize="sentences"
        {...leadingTo(clientField)}
      />
      <Card>
        <CardTitle>Клиент — по желанию</CardTitle>
        <Field
          ref={clientField}
          label="Имя клиента"
          value={clientName}
          onChangeText={setClientName}
          maxLength={PROJECT_TEXT_MAX.clientName}
          placeholder="Как обращаться"
          autoCapitalize="words"
          {...leadingTo(phoneField)}
        />
        <Field
          ref={phoneField}
          label="Телефон клиента"
          value={clientPhone}
          onChangeText={setClientPhone}
          maxLength={PROJECT_TEXT_MAX.clientPhone}
          placeholder="+996 … или +7 …"
          inputMode="tel"
          mono
        />
        <Text style={type.note}>Имя, телефон и адрес клиента не передаются в ИИ.</Text>
      </Card>
      {project && (
        <DeleteProject
          projectId={project.id}
          title="Удалить объект"
          message={`«${project.data.name}» удалится вместе с комнатами и фото.`}
          onDeleted={settle}
        />
      )}
    </Screen>
  )
}
