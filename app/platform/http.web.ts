// Requests of a browser, where files are bytes that `fetch` takes.

import type { Http } from '@crew/data/ports'

export const http: Http = {
  fetch: (address, init) => fetch(address, init),
}
