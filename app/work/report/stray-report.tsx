// An unfinished report of a project that the user no longer sees: the foreman took them off it, or
// deleted it. Without the project there is no form: the report can only be read, or deleted.

import { storage } from '@crew/data/app'
import type { LocalDb } from '@crew/data/db/local-db'
import {
  discardReportPhotos,
  type ReportDraft,
  readReportDraft,
  reportDrafts,
  writeReportDraft,
} from '@crew/data/mutations/reports'
import { useDb, useStoreVersion } from '@crew/data/react/records'
import { formatReportDate } from '@crew/domain/contract/date-texts'
import { formatReportDay } from '@crew/domain/contract/reports/reports'
import { useRouter } from 'expo-router'
import * as v from 'valibot'
import { DeleteButton } from '../../ui/delete-button'
import { ListRow } from '../../ui/list-row'
import { Notice } from '../../ui/notice'
import { Text } from '../../ui/text'
import { type } from '../../ui/theme'
import { fieldUnit } from './model/amounts'
import { keepGoneWorks, ReportFormState } from './model/form'
import { ReportPhotos } from './photos'

/** One line for each such report, which leads to it. */
export function StrayReports() {
  const router = useRouter()
  const db = useDb()
  useStoreVersion() // drafts are no records
  if (!db) return null

  return strayDrafts(db).map(({ key, projectId, reportId, isNew }) => (
    <Notice
      key={key}
      tone="warning"
      icon="report"
      title="Отчёт не отправлен"
      text={whyStray(db, projectId, readReportDraft(db, key))}
      onPress={() =>
        router.navigate({
          pathname: '/projects/[projectId]/report',
          params: { projectId, ...(!isNew && { reportId }) },
        })
      }
    />
  ))
}

function strayDrafts(db: LocalDb) {
  return reportDrafts(db)
    .filter(({ projectId }) => !db.getLive('project', projectId))
    .filter(({ isNew, reportId }) => !isNew || !db.get(reportId)) // else it is sent
}

function whyStray(db: LocalDb, projectId: string, draft: ReportDraft | null): string {
  const deleted = db.get(projectId)
  if (deleted?.entity === 'project') return `Объект «${deleted.data.name}» удалён.`
  const { projectName } = draft ?? {}
  return `Вы больше не работаете на объекте${projectName ? ` «${projectName}»` : ''}.`
}

interface Props {
  projectId: string
  draftKey: string
  draft: ReportDraft
}

export function StrayReport({ projectId, draftKey, draft }: Props) {
  const router = useRouter()
  const { db, files } = storage()
  const isDeleted = db.get(projectId) !== undefined
  const state = v.safeParse(ReportFormState, draft.state)
  const form = state.success ? keepGoneWorks(state.output, []) : null

  async function remove() {
    writeReportDraft(db, draftKey, null)
    router.replace('/projects')
    await db.flush()
    await discardReportPhotos(files, form?.photos ?? [])
  }

  return (
    <>
      <Notice
        tone="warning"
        icon="report"
        title="Отчёт не отправлен"
        text={`${whyStray(db, projectId, draft)} ${isDeleted ? ASK : WAIT}`}
      />
      {form && (
        <>
          <Text style={type.strong}>
            {`${formatReportDate(form.date)} · ${formatReportDay(form.day)}`}
          </Text>
          {form.others.map(({ key, name, quantity, unit }) => (
            <ListRow
              key={key}
              title={name || 'Другая работа'}
              right={<Text style={type.strong}>{`${quantity} ${fieldUnit(quantity, unit)}`}</Text>}
            />
          ))}
          <ReportPhotos
            photos={form.photos}
            busy={false}
            error={null}
            readOnly
            onTake={() => {}}
            onRemove={() => {}}
          />
          {form.note !== '' && <Text style={type.soft}>{`«${form.note}»`}</Text>}
        </>
      )}
      <DeleteButton
        title="Удалить черновик"
        question="Удалить черновик?"
        message="Он удалится вместе с фото, которые для него сняли."
        onDelete={remove}
      />
    </>
  )
}

const ASK = 'Всё, что вы записали, осталось на этом телефоне: покажите бригадиру.'
const WAIT =
  'Всё, что вы записали, осталось на этом телефоне. Когда бригадир вернёт вас на объект, отчёт можно будет закончить и отправить.'
