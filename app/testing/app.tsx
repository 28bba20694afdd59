// The app's own data layer for tests of screens, on a device made of Node and a scripted service.

import { dataLayer, startDataLayer, storage } from '@crew/data/app'
import type { LocalDb } from '@crew/data/db/local-db'
import { AuthProvider } from '@crew/data/react/auth'
import { SyncProvider } from '@crew/data/react/sync'
import { createNodeDevice, type NodeDevice } from '@crew/data/testing/node-device'
import type { MyBrigade } from '@crew/domain/records/account'
import { render, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { onTestFinished } from 'vitest'
import { ConfirmProvider } from '../ui/confirm'

/** What the service answers, by the end of the path. A number is the status of a failure. */
export type Answers = Record<string, (body: unknown) => unknown>

export interface Failure {
  status: number
  error: string
  message: string
}

const QUIET: Answers = {
  '/auth/logout': () => ({}),
  '/sync/push': () => ({ results: [] }),
  '/sync/pull': () => ({ changes: [], revision: 0, hasMore: false, access: 1 }),
  '/onboarding': () => ({ steps: [], dismissed: false, projectId: null }),
}

export const BRIGADE: MyBrigade = {
  id: 'b1',
  name: 'Ремонт под ключ',
  region: 'KG',
  currency: 'KGS',
  createdAt: '2027-01-01T08:00:00Z',
  role: 'foreman',
  allProjects: true,
}

export interface TestApp {
  device: NodeDevice
  /** Requests so far, such as "POST /auth/otp/request". */
  requests: string[]
}

interface Options {
  answers?: Answers
  /** The signed-in user's; without them nobody is signed in. */
  brigades?: MyBrigade[]
  /** May throw: the brigade's database then can't be opened. */
  beforeOpening?: () => void
}

export async function startApp({
  answers = {},
  brigades,
  beforeOpening = () => {},
}: Options = {}): Promise<TestApp> {
  const me = {
    user: { id: 'u1', phone: '+996555123456', name: null },
    brigades: brigades ?? [],
  }
  const scripted: Answers = { ...QUIET, '/me': () => me, ...answers }
  const requests: string[] = []
  const device = createNodeDevice({
    http: {
      async fetch(address, { method = 'GET', body }) {
        const { pathname } = new URL(address)
        requests.push(`${method} ${pathname}`)
        // The test's own answers come last, and so before "/me" for a longer path with that end.
        const answer = Object.entries(scripted).findLast(([end]) => pathname.endsWith(end))?.[1]
        const said = answer?.(body ? JSON.parse(String(body)) : null) ?? NOT_FOUND
        const status = isFailure(said) ? said.status : 200
        return new Response(JSON.stringify(said), { status })
      },
    },
  })
  onTestFinished(() => device.dispose())
  // The store and the service bring news at any time, not only within a test's own steps.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false })
  if (brigades) {
    device.secureStore.texts.set('tevlan.token', 't').set('tevlan.me', JSON.stringify(me))
  }

  const { sql } = device
  device.sql = {
    remove: (name) => sql.remove(name),
    async open(name) {
      beforeOpening()
      return sql.open(name)
    },
  }
  startDataLayer(device)
  const { session } = dataLayer()
  await waitFor(() => {
    if (session.getState().status === 'loading') throw new Error('still opening')
  })
  return { device, requests }
}

const NOT_FOUND: Failure = { status: 404, error: 'not_found', message: 'Не найдено.' }

function isFailure(answer: unknown): answer is Failure {
  return Object(answer) === answer && 'error' in (answer as object)
}

/** The chosen brigade's database. */
export function database(): LocalDb {
  return storage().db
}

/** Draws a screen inside the app's providers. */
export function show(screen: ReactNode) {
  return render(
    <SafeAreaProvider
      initialMetrics={{
        frame: { x: 0, y: 0, width: 412, height: 915 },
        insets: { top: 0, bottom: 0, left: 0, right: 0 },
      }}
    >
      <AuthProvider>
        <SyncProvider>
          <ConfirmProvider>{screen}</ConfirmProvider>
        </SyncProvider>
      </AuthProvider>
    </SafeAreaProvider>,
  )
}
