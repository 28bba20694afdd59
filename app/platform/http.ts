// Requests of the phone. A file is sent from where it lies, without reading it into memory.

import type { Http } from '@crew/data/ports'
import { File } from 'expo-file-system'

export const http: Http = {
  fetch: (address, init) => fetch(address, init),
  uploadFile: (address, fileUri, headers) =>
    new File(fileUri).upload(address, { httpMethod: 'PUT', headers }),
}
