// A browser's Back button goes back first and tells afterwards: the router can't hold it. So the page
// comes forward again before the router hears of it, and leaves for good after a yes.
// The browser tells its listeners in the order in which they came: the root layout loads this module
// before the router listens.

type MayLeave = () => Promise<boolean>

/** Whoever came last lies on top and is asked. */
const holders: MayLeave[] = []
let comesForward = false
let leaves = false

/** The router goes back by itself too, when it closes a screen. The browser may answer it with nothing. */
let isRouters = false
const ANSWERED_MS = 1000
const go = window.history.go.bind(window.history)
window.history.go = (steps) => {
  isRouters = true
  setTimeout(() => {
    isRouters = false
  }, ANSWERED_MS)
  go(steps)
}

window.addEventListener('popstate', (event) => {
  const isFree = isRouters || leaves || (holders.length === 0 && !comesForward)
  isRouters = false
  leaves = false
  if (isFree) return

  event.stopImmediatePropagation()
  comesForward = !comesForward
  if (comesForward) window.history.forward()
  else void leaveAfter(holders.at(-1))
})

async function leaveAfter(ask: MayLeave | undefined): Promise<void> {
  if (!(await ask?.())) return
  leaves = true
  window.history.back()
}

/** Asks before a browser's Back button leaves the page; returns how to stop that. */
export function holdBrowserBack(ask: MayLeave): () => void {
  holders.push(ask)
  return () => {
    holders.splice(holders.indexOf(ask), 1)
  }
}
