import { readFileSync } from 'node:fs'
import { describe, expect, it } from 'vitest'
import type { DictationCommand } from './commands.ts'
import { parseDictation } from './parse.ts'
import { phraseTable } from './test-phrases.ts'

const table = readFileSync(new URL('phrases.txt', import.meta.url), 'utf8')

describe.each(phraseTable(table))('$title', ({ phrases }) => {
  it.each(phrases)('$spoken', ({ spoken, reading }) => {
    const { commands, unknown, problems } = parseDictation(spoken)

    expect([
      ...commands.map(told),
      ...unknown.map((text) => `unread "${text}"`),
      ...problems.map(({ text, message }) => `"${text}": ${message}`),
    ]).toEqual(reading)
  })
})

describe('things stay on the wall that was named before them, whatever a recogniser puts', () => {
  const walls = ['стена', 'на стене']
  const pauses = [' ', ', ', '. ', ': ', '; ']

  it.each(walls.flatMap((wall) => pauses.map((pause) => [wall, pause])))(
    '"%s 1%s…"',
    (wall, pause) => {
      const things = ['розетка 30 от пола', 'дверь 80 на 200', 'унитаз']
      for (const between of pauses) {
        const spoken = things.map((thing, i) => `${wall} ${i + 1}${pause}${thing}`).join(between)
        const { commands } = parseDictation(spoken)
        expect([spoken, commands.map((command) => 'wall' in command && command.wall)]).toEqual([
          spoken,
          [1, 2, 3],
        ])
      }
    },
  )
})

describe('things on two walls are each on their own, in whatever order they are told', () => {
  const things = {
    door: 'дверь 80 на 200',
    window: 'окно 140 на 150',
    socket: 'розетка 30 от пола',
    radiator: 'радиатор 8 секций',
  }

  it.each([
    ['на первой A, B, на третьей C, D', 4],
    ['A и B на первой, C и D на третьей', 4],
    ['дверь, окно, розетка и радиатор, на первой A и B, на третьей C и D', 4],
    // Nobody knows where A and C are: they are asked for.
    ['A, B на первой, C, D на третьей', 2],
  ])('%s', (pattern, stored) => {
    for (const order of everyOrder(Object.keys(things) as (keyof typeof things)[])) {
      for (const text of [pattern, pattern.replaceAll(',', '')]) {
        const spoken = text.replace(/[A-D]/g, (at) => things[order['ABCD'.indexOf(at)]!])
        const { commands, unknown, problems } = parseDictation(spoken)
        const onFirst: string[] = order.slice(0, 2)
        const misplaced = commands.filter(
          (one) => one.kind !== 'element' || one.wall !== (onFirst.includes(one.type) ? 1 : 3),
        )

        expect([spoken, misplaced, commands.length]).toEqual([spoken, [], stored])
        expect([spoken, unknown.length + problems.length > 0]).toEqual([spoken, stored < 4])
      }
    }
  })
})

function everyOrder<Item>(items: readonly Item[]): Item[][] {
  if (items.length === 0) return [[]]
  return items.flatMap((first) =>
    everyOrder(items.filter((item) => item !== first)).map((rest) => [first, ...rest]),
  )
}

function told(command: DictationCommand): string {
  switch (command.kind) {
    case 'ceiling':
      return `ceiling ${command.mm}`
    case 'wallLength':
      return `wall ${command.wall} ${command.mm}`
    case 'wallHeight':
      return `wall ${command.wall} height ${command.mm}`
    case 'wallAngle':
      return `corner after ${command.wall} ${command.degrees}${command.wrap ? ' wrap' : ''}`
    case 'diagonal':
      return `diagonal ${command.from}-${command.to} ${command.mm}`
    case 'element': {
      const { kind, text, type, wall, sizes, ...said } = command
      const details = Object.entries({ ...sizes, ...said }).map(([field, value]) =>
        value === true ? field : typeof value === 'string' ? value : `${field} ${value}`,
      )
      return [`${type} on ${wall}`, ...details].join(', ')
    }
  }
}
