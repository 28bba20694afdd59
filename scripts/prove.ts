// `npm run prove`: lives through many days of a crew and kills many writing processes, to prove what
// must always hold for the phone's data.
//
//   npm run prove -- --days 2000 --kills 200     how many; 500 and 50 without
//   npm run prove -- --days 2000 --from 5001     other days than 1, 2, 3 …
//   npm run prove -- --day 17                    tells how one day went

import { parseArgs } from 'node:util'
import { liveThroughDay } from '../data/testing/fleet/day.ts'
import { Random } from '../data/testing/fleet/random.ts'
import { killWriters } from '../data/testing/kills/kill.ts'

const { values } = parseArgs({
  options: {
    days: { type: 'string', default: '500' },
    from: { type: 'string', default: '1' },
    kills: { type: 'string', default: '50' },
    day: { type: 'string' },
  },
})
const from = Number(values.from)

if (values.day) {
  const { log, failures } = await liveThroughDay(Number(values.day))
  console.log(log.join('\n'))
  process.exitCode = failures.length > 0 ? 1 : 0
} else {
  if (Number(values.days) > 0) await proveDays(Number(values.days))
  if (Number(values.kills) > 0) await proveKills(Number(values.kills))
}

async function proveDays(count: number): Promise<void> {
  let broken = 0
  for (let day = from; day < from + count; day++) {
    const { failures } = await liveThroughDay(day)
    if (failures.length === 0) continue
    broken += 1
    console.log([`day ${day}`, ...failures].join('\n  '))
  }
  report(`${count} days`, broken)
}

/** Ten kills strike one file, then a new one begins. */
async function proveKills(count: number): Promise<void> {
  let broken = 0
  for (let done = 0; done < count; done += 10) {
    const faults = await killWriters(Math.min(10, count - done), new Random(from + done))
    broken += faults.length
    if (faults.length > 0) console.log(faults.join('\n'))
  }
  report(`${count} kills`, broken)
}

function report(what: string, broken: number): void {
  console.log(`${what}: ${broken === 0 ? 'all promises kept' : `${broken} broken`}`)
  if (broken > 0) process.exitCode = 1
}
