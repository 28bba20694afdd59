// A browser's Back button goes back first and tells afterwards: the router can't hold it. So the page
// comes forward again before the router hears of it, and leaves for good after a yes.
// The browser tells its listeners in the order in which they came: the root layout loads this module
// before the router listens.

type MayLeave = () => Promise<boolean>

let mayLeave: MayLeave | null = null
let comesForward = false

window.addEventListener('popstate', (event) => {
  if (!mayLeave) return

  event.stopImmediatePropagation()
  comesForward = !comesForward
  if (comesForward) window.history.forward()
  else void leaveAfter(mayLeave)
})

async function leaveAfter(ask: MayLeave): Promise<void> {
  if (!(await ask())) return
  mayLeave = null
  window.history.back()
}

/** Asks before a browser's Back button leaves the page; returns how to stop that. */
export function holdBrowserBack(ask: MayLeave): () => void {
  mayLeave = ask
  return () => {
    if (mayLeave === ask) mayLeave = null
  }
}
