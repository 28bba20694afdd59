// The first steps of a new brigade, and the sample project that it can look around in.

import { randomUUID } from 'node:crypto'
import { fieldOnboardingSteps, onboardingSteps } from '@crew/domain/contract/onboarding'
import { SAMPLE_CLIENT_NAME, sampleProjectName } from '@crew/domain/contract/sample-project'
import type {
  OnboardingResponse,
  OnboardingStepId,
  SampleResponse,
} from '@crew/domain/records/onboarding'
import type { Change } from '@crew/domain/records/sync'
import { samplePlan } from '@crew/domain/room/samples'
import { isoNow } from '../context.ts'
import type { BrigadeCall } from '../http/callers.ts'
import { Refusal } from '../http/refusal.ts'
import { seesProject } from '../store/members.ts'
import type { StoredBrigade } from '../store/model.ts'
import { liveRecordsOf } from '../store/records.ts'
import { addRecord } from './push.ts'

/**
 * The steps have two sources: project, measure and photos follow from the live records, the other
 * four from the list kept on the brigade. Records of the whole brigade are counted, whether or not
 * this member sees their projects.
 */
export function onboarding({ context, brigade, member }: BrigadeCall): OnboardingResponse {
  const { store } = context
  const projects = liveRecordsOf(store, brigade.id, 'project').map(({ id, change }) => ({
    id,
    sample: change.data.sample,
  }))
  const inField = fieldOnboardingSteps({
    projects,
    rooms: liveRecordsOf(store, brigade.id, 'room').map(({ change }) => change.data),
    photos: liveRecordsOf(store, brigade.id, 'photo').map(({ change }) => change.data),
  })
  // A new brigade starts with an empty list, so these steps are open until something puts their
  // ids there.
  const onSite = (id: OnboardingStepId) => brigade.siteSteps.includes(id)

  // The projectId is narrower than the steps: the first project that is no sample and that this
  // member may see, or null.
  return {
    steps: onboardingSteps({
      ...inField,
      catalog: onSite('catalog'),
      draft: onSite('draft'),
      send: onSite('send'),
      team: onSite('team'),
    }),
    dismissed: brigade.onboardingDismissed,
    projectId: projects.find(({ id, sample }) => !sample && seesProject(member, id))?.id ?? null,
  }
}

export function dismissOnboarding(call: BrigadeCall): OnboardingResponse {
  // The changed copy also goes into the call below. The brigade in the call still has the old
  // flag, and the answer would show it.
  const brigade: StoredBrigade = { ...call.brigade, onboardingDismissed: true }
  call.context.store.put('brigade', brigade)
  return onboarding({ ...call, brigade })
}

export function createSample({ context, brigade, member }: BrigadeCall): SampleResponse {
  const { store } = context
  // Only live projects are searched, so a deleted sample does not stand in the way of a new one.
  if (liveRecordsOf(store, brigade.id, 'project').some(({ change }) => change.data.sample)) {
    throw new Refusal(409, 'sample_exists', 'Пример уже есть в списке объектов.')
  }

  // Chosen before anything is stored, because the project and the data of each room need the same
  // id.
  const projectId = randomUUID()
  const common = { updatedAt: isoNow(context), deleted: false }
  const project: Change = {
    ...common,
    id: projectId,
    entity: 'project',
    data: {
      name: sampleProjectName(brigade.region),
      clientName: SAMPLE_CLIENT_NAME,
      sample: true,
    },
  }
  const rooms = samplePlan.rooms.map((room, sortOrder): Change => {
    // One id serves the record and the room inside it. It replaces the id from the plan, so
    // samples of different brigades share no room ids.
    const id = randomUUID()
    return { ...common, id, entity: 'room', data: { projectId, sortOrder, room: { ...room, id } } }
  })
  // The project goes first, so that no room is stored ahead of the project it refers to.
  for (const change of [project, ...rooms]) addRecord(store, member, change)
  return { projectId }
}
