import { storage } from '@crew/data/app'
import { reportDraftKey, saveReportPhotoFile, writeReportDraft } from '@crew/data/mutations/reports'
import { PROJECT_ID, putProject } from '@crew/data/testing/records'
import { screen, waitFor } from '@testing-library/react'
import { expect, it } from 'vitest'
import { ProjectsScreen } from '../../projects/projects-screen'
import { BRIGADE, database, show, startApp } from '../../testing/app'
import { answer, press } from '../../testing/hands'
import { lastHref, openRoute, visits } from '../../testing/router'
import { emptyForm } from './model/form'
import { ReportScreen } from './report-screen'

const key = reportDraftKey(PROJECT_ID)

async function startWithDraft() {
  const { device } = await startApp({ brigades: [BRIGADE] })
  const photo = await saveReportPhotoFile(storage().files, await device.pick('jpeg'))
  const work = { estimateId: null, catalogItemId: null, roomId: null, name: 'Плитка', unit: 'м²' }
  const line = { itemId: 'i', quantity: '12,5', auto: null, wallIds: [], work }
  const state = { ...emptyForm('2027-01-01', 0), lines: { tiles: line }, photos: [photo] }
  writeReportDraft(database(), key, { reportId: 'r', state, projectName: 'Садовая 12' })
  return photo
}

it('an unfinished report is still there when its author was taken off the project', async () => {
  const photo = await startWithDraft()
  openRoute()
  const projects = show(<ProjectsScreen />)
  press(/^Отчёт не отправлен.*«Садовая 12»/)
  const params = { projectId: PROJECT_ID }
  expect(lastHref).toEqual({ pathname: '/projects/[projectId]/report', params })
  projects.unmount()

  openRoute(params)
  show(<ReportScreen />)
  screen.getByText(/Вы больше не работаете на объекте «Садовая 12».*Когда бригадир вернёт вас/)
  screen.getByText('Плитка')
  screen.getByText('12,5 м²')
  press('Удалить черновик')
  answer('Удалить')
  await waitFor(async () => expect(await storage().files.displayUri(photo.id)).toBeNull())
  expect([database().getMeta(key), visits]).toEqual([undefined, ['replace /projects']])
})

it('an unfinished report of a deleted project says so', async () => {
  await startWithDraft()
  putProject(database(), PROJECT_ID, 'Садовая 12')
  openRoute({ projectId: PROJECT_ID })
  show(<ProjectsScreen />)
  expect(screen.queryByText('Отчёт не отправлен')).toBeNull()
  database().remove(PROJECT_ID)
  await screen.findByText('Объект «Садовая 12» удалён.')
})
