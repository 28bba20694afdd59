// Creates a project or, given `projectId`, edits and deletes one.

import { storage } from '@crew/data/app'
import type { ProjectRecord } from '@crew/data/db/records'
import { createProject, updateProject } from '@crew/data/mutations/projects'
import { useProject, useProjectLock } from '@crew/data/react/records'
import { PROJECT_TEXT_MAX } from '@crew/domain/records/sync'
import { useLocalSearchParams, useRouter } from 'expo-router'
import { useRef, useState } from 'react'
import { Button } from '../ui/button'
import { Card, CardTitle } from '../ui/card'
import { Field } from '../ui/field'
import { useLeaveQuestion } from '../ui/leave-question'
import { useRedTexts } from '../ui/red-texts'
import { Screen } from '../ui/screen'
import { leadingTo } from '../ui/take-focus'
import { Text, type TextInputHandle } from '../ui/text'
import { type } from '../ui/theme'
import { useAnswers, useLastKnown } from '../ui/use-answers'
import { DeleteProject } from './delete-project'

/**
 * The `Answers` type and the search for changes are built from this list. A new field also needs a
 * default in `answersOf` and an input on the screen.
 */
const FIELDS = ['name', 'address', 'clientName', 'clientPhone'] as const

type Answers = Record<(typeof FIELDS)[number], string>

/**
 * Gives a string for each field even when the project or one of its values is absent, so a new
 * project starts from four empty texts and the comparison with what was typed needs no special
 * case.
 */
function answersOf(project: ProjectRecord | undefined): Answers {
  const { name = '', address = '', clientName = '', clientPhone = '' } = project?.data ?? {}
  return { name, address, clientName, clientPhone }
}

/**
 * The stored project gives the base texts, `useAnswers` lays the typed ones over them, and the
 * difference decides whether leaving needs a question. Whether `project` exists switches the
 * titles, the way out after saving and the delete button.
 */
export function ProjectFormScreen() {
  const router = useRouter()
  const { projectId } = useLocalSearchParams<{ projectId?: string }>()
  const project = useProject(projectId)
  const lock = useProjectLock(projectId)

  const stored = answersOf(useLastKnown(project))
  // A field that was not touched follows the store, so a phone number arriving from another device
  // shows up while the name is being typed.
  const { answers, change } = useAnswers(stored)
  const [error, setError] = useState<string | null>(null)
  // Outer spaces are not a change: with «Садовая 12» stored, typing « Садовая 12 » leaves the form
  // unfilled and Back asks nothing.
  const isFilled = FIELDS.some((field) => answers[field].trim() !== stored[field])
  const settle = useLeaveQuestion(isFilled)
  const red = useRedTexts()
  // The refs chain the fields through `leadingTo`: name, address, client, phone. The first one
  // also takes the focus when the name is missing.
  const nameField = useRef<TextInputHandle>(null)
  const addressField = useRef<TextInputHandle>(null)
  const clientField = useRef<TextInputHandle>(null)
  const phoneField = useRef<TextInputHandle>(null)

  // The order matters. Both checks come before `settle`, because that call gives up the question
  // about leaving, and a form that failed a check must still ask it.
  function save() {
    if (!answers.name.trim()) {
      setError('Нужно название, например «Садовая 12, кв. 5».')
      nameField.current?.focus()
      return
    }
    // True when some text is too long; the focus has then been moved to it, and saving stops.
    if (red.leadThere()) return

    // False on a second press, which keeps a double press from creating two projects.
    if (!settle()) return
    const { db } = storage()
    if (project) {
      // A form without changes just closes and writes nothing.
      if (isFilled) updateProject(db, project.id, answers)
      // A form opened directly has no history to go back to, so the list takes its place.
      if (router.canGoBack()) router.back()
      else router.replace('/projects')
    } else {
      const id = createProject(db, answers)
      // Replaces the form, so that Back from the new project does not lead to the form that made
      // it.
      router.replace({ pathname: '/projects/[projectId]', params: { projectId: id } })
    }
  }

  return (
    <Screen
      title={project ? 'Объект' : 'Новый объект'}
      back="/projects"
      lock={lock}
      redTexts={red}
      footer={<Button title={project ? 'Сохранить' : 'Создать объект'} onPress={save} />}
    >
      <Field
        ref={nameField}
        label="Название"
        value={answers.name}
        onChangeText={(text) => {
          // The message about a missing name goes with the first edit and is not checked again
          // until the next save.
          change({ name: text })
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
        value={answers.address}
        onChangeText={(address) => change({ address })}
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
          value={answers.clientName}
          onChangeText={(clientName) => change({ clientName })}
          maxLength={PROJECT_TEXT_MAX.clientName}
          placeholder="Как обращаться"
          autoCapitalize="words"
          {...leadingTo(phoneField)}
        />
        <Field
          ref={phoneField}
          label="Телефон клиента"
          value={answers.clientPhone}
          onChangeText={(clientPhone) => change({ clientPhone })}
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
