// A service worker that opens the app without a network, as on a phone that has it installed. It keeps
// the page and its icon: all else that they load has a hash in its name, and browsers keep that themselves.

const PAGE = '/'
const ICON = '/icon.svg'
/** A weak network may take minutes to fail. */
const PATIENCE_MS = 4000

const openKept = () => caches.open('page')

addEventListener('install', (event) => {
  event.waitUntil(openKept().then((files) => files.addAll([PAGE, ICON])))
  skipWaiting()
})

addEventListener('activate', (event) => event.waitUntil(clients.claim()))

addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (origin !== location.origin) return

  const isScreen = request.mode === 'navigate' && !/^\/(api|_dev)\/|\./.test(pathname)
  if (isScreen) event.respondWith(freshOrKept(request, PAGE))
  else if (pathname === ICON) event.respondWith(freshOrKept(request, ICON))
})

async function freshOrKept(request, name) {
  const files = await openKept()
  const kept = await files.match(name)
  const fresh = fetch(request).then(async (answer) => {
    if (!answer.ok) return kept ?? answer
    await files.put(name, answer.clone())
    return answer
  })
  if (!kept) return fresh

  const late = new Promise((resolve) => setTimeout(resolve, PATIENCE_MS, kept))
  return Promise.race([fresh.catch(() => kept), late])
}
