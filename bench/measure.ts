// Times a piece of work against a reference, in turn, so that a busy machine slows both alike.

export interface Case {
  name: string
  run: () => unknown
  /** What the work is compared with; by default a fixed calculation of about a millisecond. */
  reference?: { name: string; run: () => unknown }
  /** What we want to reach, as text. */
  goal: string
}

export interface Timing {
  runMs: number
  referenceMs: number
}

const SAMPLES = 31
const SAMPLE_MS = 4

const numbers = Array.from({ length: 10_000 }, (_, i) => Math.sin(i) * 1e6)
export const FIXED_CALCULATION = {
  name: 'sorting 10,000 numbers',
  run: () => Float64Array.from(numbers).sort(),
}

export async function measure(work: Case): Promise<Timing> {
  const reference = work.reference ?? FIXED_CALCULATION
  const runCalls = await callsPerSample(work.run)
  const referenceCalls = await callsPerSample(reference.run)

  const runs: number[] = []
  const references: number[] = []
  for (let i = 0; i < SAMPLES; i++) {
    runs.push(await timeOf(work.run, runCalls))
    references.push(await timeOf(reference.run, referenceCalls))
  }
  return { runMs: median(runs), referenceMs: median(references) }
}

/** Doubles the calls until a sample is long enough for the clock, which also warms the code up. */
async function callsPerSample(run: () => unknown): Promise<number> {
  let calls = 1
  while ((await timeOf(run, calls)) * calls < SAMPLE_MS) calls *= 2
  return calls
}

/** Milliseconds for one call. */
async function timeOf(run: () => unknown, calls: number): Promise<number> {
  const start = performance.now()
  for (let i = 0; i < calls; i++) {
    const result = run()
    if (result instanceof Promise) await result
  }
  return (performance.now() - start) / calls
}

function median(values: number[]): number {
  return values.toSorted((a, b) => a - b)[values.length >> 1]!
}
