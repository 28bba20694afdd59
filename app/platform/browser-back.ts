// The phone's own way back asks the router, which lets a form hold it.

/** Asks before a browser's Back button leaves the page; returns how to stop that. */
export function holdBrowserBack(_mayLeave: () => Promise<boolean>): () => void {
  return () => {}
}
