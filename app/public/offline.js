// A service worker that opens the app without a network, as on a phone that has it installed.
// The build puts `FILES` in front: the addresses of all that the page may load, with hashes in their names.

const PAGE = '/'
const ICON = '/icon.svg'
/** A weak network may take minutes to fail. */
const PATIENCE_MS = 4000
/** Each build has a store of its own, so that a kept page always finds the files that it was built with. */
const STORE = FILES.join(' ')

addEventListener('install', (event) => {
  event.waitUntil(caches.open(STORE).then((store) => store.addAll([PAGE, ICON, ...FILES])))
  skipWaiting()
})

addEventListener('activate', (event) => {
  event.waitUntil(dropOtherBuilds())
})

addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (origin !== location.origin) return

  const isScreen = request.mode === 'navigate' && !/^\/(api|_dev)\/|\./.test(pathname)
  if (isScreen) event.respondWith(freshOrKept(request))
  else if (pathname === ICON || FILES.includes(pathname)) event.respondWith(keptOrFresh(request))
})

async function dropOtherBuilds() {
  for (const name of await caches.keys()) if (name !== STORE) await caches.delete(name)
  await clients.claim()
}

async function freshOrKept(request) {
  const kept = await caches.match(PAGE)
  const fresh = fetch(request)
  if (!kept) return fresh

  const late = new Promise((resolve) => setTimeout(resolve, PATIENCE_MS, kept))
  return Promise.race([fresh.then((answer) => (answer.ok ? answer : kept)).catch(() => kept), late])
}

async function keptOrFresh(request) {
  return (await caches.match(request.url)) ?? fetch(request)
}
