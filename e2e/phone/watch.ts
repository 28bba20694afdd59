// Ends this process when the app on the phone gives it no pause any more. The journeys' own time
// limits can't: they run in the same process. Playwright then counts the journey as failed and goes on.

import { Worker } from 'node:worker_threads'

/** Longer than a very busy machine may take for one piece of the app's work. */
const PATIENCE_MS = 60_000

const WATCHER = `
  const { writeSync } = require('node:fs')
  const { workerData: { beats, patienceMs } } = require('node:worker_threads')
  let seen = -1
  setInterval(() => {
    const beat = Atomics.load(beats, 0)
    if (beat === seen) {
      writeSync(2, 'The app on the phone has run for ' + patienceMs / 1000 + ' s without a pause.\\n')
      process.kill(process.pid, 'SIGKILL')
    }
    seen = beat
  }, patienceMs)
`

export function endWhenStuck(): void {
  const beats = new Int32Array(new SharedArrayBuffer(4))
  setInterval(() => Atomics.add(beats, 0, 1), PATIENCE_MS / 10).unref()
  const workerData = { beats, patienceMs: PATIENCE_MS }
  new Worker(WATCHER, { eval: true, workerData }).unref()
}
