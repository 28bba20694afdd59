// All that the data layer needs of this device, for its start.

import type { Device } from '@crew/data/ports'
import { getRandomValues } from 'expo-crypto'
import { appInfo } from './app-info'
import { folders } from './folders'
import { onForeground } from './foreground'
import { http } from './http'
import { watchNetwork } from './network'
import { reportFile } from './report-file'
import { secureStore } from './secure-store'
import { sqlDatabases } from './sql'

export const device: Device = {
  sql: sqlDatabases,
  secureStore,
  folders,
  http,
  reportFile,
  network: watchNetwork(),
  foreground: { subscribe: onForeground },
  randomBytes: (count) => getRandomValues(new Uint8Array(count)),
  app: appInfo,
}
