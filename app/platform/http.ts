// Requests of the phone. A file is sent from where it lies, without reading it into memory.

import type { Http } from '@crew/data/ports'
import { File } from 'expo-file-system'

export const http: Http = {
  fetch: fetchWhole,
  uploadFile: (address, fileUri, headers) =>
    new File(fileUri).upload(address, { httpMethod: 'PUT', headers }),
}

/** The global `fetch` is Expo's, which gives an answer that the network cut off as a whole one. */
function fetchWhole(
  address: string,
  { method = 'GET', headers = {}, body, signal }: RequestInit,
): Promise<Response> {
  return new Promise((resolve, reject) => {
    const fail = () => reject(new TypeError('Network request failed'))
    const request = new XMLHttpRequest()
    request.open(method, address)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.onload = () => {
      const { status, responseText } = request
      resolve(new Response(responseText || null, { status }))
    }
    request.onerror = fail
    request.onabort = fail
    signal?.addEventListener('abort', () => request.abort())
    request.send(body as string | undefined)
  })
}
