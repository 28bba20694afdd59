// The running app's one data layer. The app starts it with its device before the first screen;
// everything else under data/ takes what it needs as arguments and knows nothing of this module.

import type { ErrorInput } from '@crew/domain/contract/errors/reporter'
import { type ApiClient, createApiClient } from './api/endpoints.ts'
import {
  appInfoHeaders,
  appPlatform,
  formatAppVersion,
  platformDetails,
  serviceAddress,
} from './app-info.ts'
import { systemClock } from './clock.ts'
import { ErrorReports } from './error-reports.ts'
import { setUnexpectedErrorHandler } from './errors.ts'
import { setRandomSource } from './ids.ts'
import type { Clock, Device } from './ports.ts'
import { Session } from './session.ts'
import { BrigadeStores, type StorageBundle } from './storage/bundles.ts'
import { SyncManager } from './sync-manager.ts'

export interface DataLayer {
  device: Device
  api: ApiClient
  reports: ErrorReports
  stores: BrigadeStores
  session: Session
  sync: SyncManager
}

/** Puts the parts together for one device. */
export function createDataLayer(device: Device, clock: Clock = systemClock): DataLayer {
  const { app, http, secureStore, network, foreground } = device
  const appVersion = formatAppVersion(app.version, app.buildId)
  const headers = appInfoHeaders(appPlatform(app.os), appVersion)
  const address = serviceAddress(app)
  const getToken = () => session.getState().token

  const reports = new ErrorReports({
    device,
    address,
    headers,
    appVersion,
    platform: platformDetails(app),
    getToken,
    clock,
  })
  const api = createApiClient({
    baseUrl: address,
    getToken,
    http,
    headers,
    onServerProblem: (problem) => reports.reportServerProblem(problem),
    clock,
  })
  const stores = new BrigadeStores(device, {
    clock,
    onDamaged: (rows) =>
      reports.report({
        kind: 'other',
        message: 'damaged rows set aside',
        context: { via: 'storage', rows: rows.map(({ source, id }) => `${source}:${id}`) },
      }),
  })
  const session: Session = new Session({
    api,
    secureStore,
    stores,
    onBrigade: (brigadeId) => {
      reports.brigadeId = brigadeId ?? undefined
    },
  })
  const sync = new SyncManager({
    session,
    stores,
    network,
    foreground,
    reports,
    clock,
    appVersion,
  })
  return { device, api, reports, stores, session, sync }
}

let running: DataLayer | null = null

/** Starts the app's data layer; to be called once, before the first screen. */
export function startDataLayer(device: Device): DataLayer {
  setRandomSource(device.randomBytes)
  const layer = createDataLayer(device)
  setUnexpectedErrorHandler((error) =>
    layer.reports.report({ kind: 'other', error, context: { via: 'errorMessage' } }),
  )
  running = layer
  void layer.session.start()
  return layer
}

export function dataLayer(): DataLayer {
  if (!running) throw new Error('startDataLayer has not been called')
  return running
}

/** The storage of the brigade that the user works in. */
export function storage(): StorageBundle {
  const bundle = dataLayer().stores.active()
  if (!bundle) throw new Error('storage(): бригада не выбрана')
  return bundle
}

/** The storage of any brigade of the user. */
export function storageFor(brigadeId: string): StorageBundle {
  return dataLayer().stores.of(brigadeId)
}

/** Reports an unexpected failure; gives the id to show. Never throws, also before the start. */
export function reportError(input: ErrorInput): string | null {
  return running?.reports.report(input) ?? null
}

export function flushErrorReports(): void {
  running?.reports.flush()
}

/** Names the screen that later reports mention. */
export function setReportScreen(path: string): void {
  if (running) running.reports.screen = path
}

/** False only when the platform says that there is no network. */
export function isOnline(): boolean {
  return running?.device.network.isOnline() ?? true
}

export function subscribeOnline(listener: () => void): () => void {
  return dataLayer().device.network.subscribe(listener)
}

export function onForeground(listener: () => void): () => void {
  return dataLayer().device.foreground.subscribe(listener)
}
