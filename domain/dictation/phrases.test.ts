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
