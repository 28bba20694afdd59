// A browser's Back button goes back first and tells afterwards: the router can't hold it. So the page
// comes forward again before the router hears of it, and leaves for good after a yes.
// The browser tells its listeners in the order in which they came: the root layout loads this module
// before the router listens.

type MayLeave = () => Promise<boolean>

/** Whoever came last lies on top and is asked. */
const holders: MayLeave[] = []
let comesForward = false
let leaves = false

/** Steps that the router takes by itself, when it closes a screen. The browser may answer one with nothing. */
let ownSteps = 0
const ANSWERED_MS = 1000
const go = window.history.go.bind(window.history)
window.history.go = (steps) => {
  ownSteps += 1
  setTimeout(() => {
    ownSteps = 0
  }, ANSWERED_MS)
  go(steps)
}

window.addEventListener('popstate', (event) => {
  if (ownSteps > 0) {
    ownSteps -= 1
    return
  }
  const isFree = leaves || (holders.length === 0 && !comesForward)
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
