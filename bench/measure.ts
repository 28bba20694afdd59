// Times a piece of work beside a reference, in turn, so that a busy machine slows both alike.
// Other programs only ever add time: of several medians the least comes nearest to the work itself.

export interface Work {
  name: string
  run: () => unknown
}

export interface Case extends Work {
  /** What the work is compared with; by default a fixed calculation of about a millisecond. */
  reference?: Work
  goal: Goal
}

/** The most that the work may take: milliseconds, times its reference, or both. */
export interface Goal {
  ms?: number
  times?: number
}

export interface Timing {
  ms: number
  referenceMs: number
}

const WARM_UP_MS = 200
const ROUNDS = 5
const SAMPLES = 9
const SAMPLE_MS = 3

const numbers = Array.from({ length: 10_000 }, (_, i) => Math.sin(i) * 1e6)
export const FIXED_CALCULATION: Work = {
  name: 'sorting 10,000 numbers',
  run: () => Float64Array.from(numbers).sort(),
}

export async function measure({ run, reference = FIXED_CALCULATION }: Case): Promise<Timing> {
  const calls = await callsPerSample(run)
  const referenceCalls = await callsPerSample(reference.run)

  let best: Timing = { ms: Infinity, referenceMs: Infinity }
  for (let round = 0; round < ROUNDS; round++) {
    const times: number[] = []
    const referenceTimes: number[] = []
    for (let sample = 0; sample < SAMPLES; sample++) {
      times.push(await timeOf(run, calls))
      referenceTimes.push(await timeOf(reference.run, referenceCalls))
    }
    best = {
      ms: Math.min(best.ms, median(times)),
      referenceMs: Math.min(best.referenceMs, median(referenceTimes)),
    }
  }
  return best
}

export function isReached({ ms = Infinity, times = Infinity }: Goal, timing: Timing): boolean {
  return timing.ms <= ms && timing.ms <= times * timing.referenceMs
}

/** How many calls last long enough for the clock, once the engine has compiled the code. */
async function callsPerSample(run: () => unknown): Promise<number> {
  const warmAt = performance.now() + WARM_UP_MS
  while (performance.now() < warmAt) await run()
  return Math.max(1, Math.round(SAMPLE_MS / (await timeOf(run, 5))))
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

export function median(values: readonly number[]): number {
  return values.toSorted((a, b) => a - b)[values.length >> 1]!
}
