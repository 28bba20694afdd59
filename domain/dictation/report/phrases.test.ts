import { readFileSync } from 'node:fs'
import { describe, expect, it } from 'vitest'
import { phraseTable } from '../test-phrases.ts'
import type { ReportDictationItem, ReportDictationProblem } from './items.ts'
import { parseReportDictation } from './parse.ts'
import { estimate } from './test-estimate.ts'

const table = readFileSync(new URL('phrases.txt', import.meta.url), 'utf8')

describe.each(phraseTable(table))('$title', ({ phrases }) => {
  it.each(phrases)('$spoken', ({ spoken, reading }) => {
    const { items, day, unknown, problems } = parseReportDictation(spoken, estimate)

    expect([
      ...items.map((item) => [item.lineId, ...said(item)].join(', ')),
      ...(day ? [`${day} day`] : []),
      ...unknown.map((text) => `unread "${text}"`),
      ...problems.map(asked),
    ]).toEqual(reading)
  })
})

function said({ walls, whole, quantity }: Omit<ReportDictationItem, 'text' | 'lineId'>): string[] {
  return [
    ...(walls.length > 0 ? [`walls ${walls.join(' ')}`] : []),
    ...(whole ? ['whole'] : []),
    ...(quantity === null ? [] : [String(quantity)]),
  ]
}

function asked({ text, message }: ReportDictationProblem): string {
  return `"${text}": ${message}`
}
