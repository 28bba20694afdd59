// `npm run bench`: how long the work takes that must be quick, and whether it reaches its goal here.
// Words choose the files whose names have them. Those that measure in a browser take a minute each and
// run only when they are asked for: `npm run bench -- app`, `npm run bench -- drag`.
//
// A phone's engine compiles nothing while it runs, which costs some work more than other. Files named
// "….phone.ts" run like that.

import { spawnSync } from 'node:child_process'
import { readdir } from 'node:fs/promises'
import { type Case, FIXED_CALCULATION, type Goal, isReached, measure } from './measure.ts'

const UNCOMPILED = ['--no-opt', '--no-sparkplug', '--no-maglev']

const words = process.argv.slice(2)
const files = (await readdir(import.meta.dirname)).filter((name) =>
  words.length === 0
    ? /\.(bench|phone)\.ts$/.test(name)
    : /\.(bench|browser|phone)\.ts$/.test(name) && words.some((word) => name.includes(word)),
)

for (const file of files) {
  if (file.endsWith('.phone.ts') && !process.execArgv.includes(UNCOMPILED[0]!)) {
    spawnSync(process.execPath, [...UNCOMPILED, import.meta.filename, file], { stdio: 'inherit' })
    continue
  }
  const { cases, run }: { cases?: Case[]; run?: () => Promise<void> } = await import(`./${file}`)
  await run?.()
  for (const work of cases ?? []) console.log(await resultOf(work))
}

async function resultOf(work: Case): Promise<string> {
  const timing = await measure(work)
  const verdict = isReached(work.goal, timing) ? 'reached' : 'MISSED '
  const ratio = (timing.ms / timing.referenceMs).toFixed(2)
  const { name: reference } = work.reference ?? FIXED_CALCULATION
  return `${verdict}  ${work.name}
         ${timing.ms.toPrecision(2)} ms, ${ratio} × ${reference} (to reach: ${goalText(work.goal)})`
}

function goalText({ ms, times }: Goal): string {
  return [ms && `${ms} ms`, times && `${times} ×`].filter(Boolean).join(' and ')
}
