// The way of a new foreman to the first estimate: seven steps, of which the phone decides the first
// three from its own records and takes the others from the service's last answer. That answer is
// kept in the brigade's database, so that the checklist works without a network.

import { isoTime } from '@crew/data/clock'
import type { LocalDb } from '@crew/data/db/local-db'
import type { PhotoRecord, ProjectRecord, RoomRecord } from '@crew/data/db/records'
import { bySchema, readParsed, writeParsed } from '@crew/data/parsed-settings'
import {
  type FieldRecords,
  fieldOnboardingSteps,
  ONBOARDING_STEPS,
  onboardingProgress,
  showOnboarding,
} from '@crew/domain/contract/onboarding'
import { OnboardingResponse, type OnboardingStepId } from '@crew/domain/records/onboarding'
import { analysisOf } from '@crew/domain/room/analysis'

const ONBOARDING_KEY = 'onboarding'
/** Holds the time at which the foreman hid the card on this phone. */
const ONBOARDING_DISMISSED_KEY = 'onboarding:dismissed'

export interface FirstStep {
  id: OnboardingStepId
  done: boolean
  text: string
  /** For the steps in a row. */
  short: string
  /** Done on the service's web site. */
  onSite: boolean
  optional: boolean
}

type StepTexts = Pick<FirstStep, 'text' | 'short'> & Partial<FirstStep>

const STEPS: Record<OnboardingStepId, StepTexts> = {
  project: { text: 'Создайте объект', short: 'Объект' },
  measure: { text: 'Продиктуйте замеры комнаты — план нарисуется сам', short: 'Замеры' },
  photos: {
    text: 'Сфотографируйте стены — ИИ подскажет окна, двери, радиаторы',
    short: 'Фото стен',
  },
  catalog: {
    text: 'Заведите цены: Excel, фото старой сметы или типовые цены города',
    short: 'Цены',
    onSite: true,
  },
  draft: { text: 'Соберите черновик сметы', short: 'Черновик сметы', onSite: true },
  send: { text: 'Отправьте смету клиенту', short: 'Смета клиенту', onSite: true },
  team: {
    text: 'Добавьте мастеров (если работаете с командой)',
    short: 'Мастера',
    onSite: true,
    optional: true,
  },
}

interface FirstSteps {
  visible: boolean
  steps: FirstStep[]
  /** Required steps done, of `total`. */
  done: number
  total: number
  /** The project that the steps open. */
  projectId: string | undefined
}

interface Input {
  isForeman: boolean
  /** The most recently changed first. */
  projects: Pick<ProjectRecord, 'id' | 'data'>[]
  rooms: FieldRecords['rooms']
  photos: FieldRecords['photos']
  server: OnboardingResponse | null
  dismissedOnPhone: boolean
}

export function onboardingCard(input: Input): FirstSteps {
  const { isForeman, projects, rooms, photos, server, dismissedOnPhone } = input
  const onPhone: Partial<Record<OnboardingStepId, boolean>> = fieldOnboardingSteps({
    projects: projects.map(({ id, data }) => ({ id, sample: data.sample })),
    rooms,
    photos,
  })
  const steps = ONBOARDING_STEPS.map((id) => ({
    onSite: false,
    optional: false,
    ...STEPS[id],
    id,
    done: onPhone[id] ?? server?.steps.some((step) => step.id === id && step.done) ?? false,
  }))

  const own = projects.filter(({ data }) => !data.sample)
  const { done, total } = onboardingProgress(steps)
  const dismissed = dismissedOnPhone || server?.dismissed === true
  return {
    visible: isForeman && showOnboarding({ steps, dismissed }),
    steps,
    done,
    total,
    projectId: (own.find(({ id }) => id === server?.projectId) ?? own[0])?.id,
  }
}

/** The last answer, and what it was made of: most changes of the database leave that as it was. */
let latest: { from: readonly unknown[]; card: FirstSteps } | null = null

/** Masters have no checklist. */
export function onboardingCardFromDb(
  db: LocalDb,
  { isForeman }: { isForeman: boolean },
): FirstSteps | null {
  if (!isForeman) return null

  const projects = db.projects()
  const rooms = firstOf(projects, (projectId) => measuredRoom(db.rooms(projectId)))
  const photos = firstOf(projects, (projectId) => wallPhoto(db.photos({ projectId })))
  const server = readOnboarding(db)
  const dismissed = dismissedOnPhone(db)

  const from = [projects, ...rooms, null, ...photos, server, dismissed]
  if (from.length !== latest?.from.length || from.some((part, i) => part !== latest?.from[i])) {
    const card = onboardingCard({
      isForeman,
      projects,
      rooms: rooms.map(({ data }) => data),
      photos: photos.map(({ data }) => data),
      server,
      dismissedOnPhone: dismissed,
    })
    latest = { from, card }
  }
  return latest.card
}

/** One record is enough for its step: the others would only delay the screen. */
function firstOf<Row>(
  projects: readonly ProjectRecord[],
  find: (projectId: string) => Row | undefined,
): Row[] {
  for (const { id, data } of projects) {
    const found = data.sample ? undefined : find(id)
    if (found) return [found]
  }
  return []
}

const measuredRoom = findOnce<RoomRecord>(
  (room) => analysisOf(room.data.room).solved.status === 'ok',
)
const wallPhoto = findOnce<PhotoRecord>(
  ({ data: { roomId, wallId, reportId } }) => !!roomId && !!wallId && !reportId,
)

/**
 * Searches each list once. The database gives the same list until one of its rows changes, so an
 * edit has only one project searched again, however many there are.
 */
function findOnce<Row>(isWanted: (row: Row) => boolean): (rows: Row[]) => Row | undefined {
  const known = new WeakMap<Row[], { found: Row | undefined }>()
  return (rows) => {
    const answer = known.get(rows) ?? { found: rows.find(isWanted) }
    known.set(rows, answer)
    return answer.found
  }
}

const parseAnswer = bySchema(OnboardingResponse)

export function readOnboarding(db: LocalDb): OnboardingResponse | null {
  return readParsed(db, ONBOARDING_KEY, parseAnswer)
}

/** An unchanged answer writes nothing and so redraws nothing. */
function writeOnboarding(db: LocalDb, answer: OnboardingResponse): void {
  writeParsed(db, ONBOARDING_KEY, answer)
}

export function dismissedOnPhone(db: LocalDb): boolean {
  return !!db.getMeta(ONBOARDING_DISMISSED_KEY)
}

export interface OnboardingClient {
  get: () => Promise<OnboardingResponse>
  dismiss: () => Promise<OnboardingResponse>
}

/**
 * Fetches how the steps on the site stand, and repeats a dismissal that the service has not heard
 * of. Without an answer the last one stays; the next look at the list asks again.
 */
export async function refreshOnboarding(db: LocalDb, client: OnboardingClient): Promise<void> {
  try {
    const answer = await client.get()
    const unheard = dismissedOnPhone(db) && !answer.dismissed
    writeOnboarding(db, unheard ? await client.dismiss() : answer)
  } catch {
    // No network, or the service is not well: nothing that the foreman must know.
  }
}

/** Hides the card at once and for good, whether or not the service can be reached. */
export async function dismissOnboarding(db: LocalDb, client: OnboardingClient): Promise<void> {
  db.setMeta(ONBOARDING_DISMISSED_KEY, isoTime(db.clock))
  try {
    writeOnboarding(db, await client.dismiss())
  } catch {
    // `refreshOnboarding` repeats it.
  }
}
