// `npm run bench`: runs the cases of every *.bench.ts here, or of those whose names are given, and
// prints medians and ratios. It judges nothing: times differ from machine to machine.

import { readdir } from 'node:fs/promises'
import { type Case, FIXED_CALCULATION, measure } from './measure.ts'

const asked = process.argv.slice(2)
const files = (await readdir(import.meta.dirname))
  .filter((name) => name.endsWith('.bench.ts'))
  .filter((name) => asked.length === 0 || asked.some((word) => name.includes(word)))

for (const file of files) {
  try {
    const { cases }: { cases: Case[] } = await import(`./${file}`)
    for (const work of cases) {
      const { runMs, referenceMs } = await measure(work)
      const reference = work.reference ?? FIXED_CALCULATION
      console.log(`${work.name}: ${inMs(runMs)} (to reach: ${work.goal})`)
      console.log(`  ${(runMs / referenceMs).toFixed(2)} × ${reference.name}, ${inMs(referenceMs)}`)
    }
  } catch (error) {
    console.log(`${file} could not be measured: ${(error as Error).message}`)
  }
}

function inMs(ms: number): string {
  return `${ms.toPrecision(3)} ms`
}
