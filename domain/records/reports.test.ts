/*
 * Checks what the schemas for work reports, their review and a project's work lines accept, and
 * what parsing changes in the data. A valid item and a builder of reports serve as the base, and
 * the refusal cases change one part of it at a time. A failure therefore points to the rule for
 * that part.
 */
import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { ProjectWork, ReviewReportBody, WorkReportData } from './reports.ts'

const ITEM = {
  id: 'a',
  lineId: null,
  estimateId: null,
  catalogItemId: null,
  name: ' Стяжка ',
  unit: 'м²',
  roomId: null,
  quantity: 1,
}

/**
 * `fields` is spread last, so it can replace a default such as `date` as well as add `meta`.
 */
function reportOf(items: object[], fields: object = {}) {
  // 2028 is a leap year, so this date exists; the refused 2027-02-29 does not.
  return {
    projectId: '0194f1a2-7c3b-7def-8a11-223344556677',
    memberId: 'ivan',
    date: '2028-02-29',
    day: 'half',
    items,
    ...fields,
  }
}

describe('WorkReportData', () => {
  it('stores names trimmed', () => {
    expect(v.parse(WorkReportData, reportOf([ITEM], { meta: {} })).items[0]?.name).toBe('Стяжка')
  })

  it('refuses two items of one id', () => {
    // Two items give a set of one id, and 1 differs from 2.
    const read = v.safeParse(WorkReportData, reportOf([ITEM, ITEM]))
    expect(read.issues?.map(({ message }) => message)).toEqual(['У пунктов отчёта повторяется id.'])
  })

  // The 31 items get ids from 0 to 30, so the length limit refuses them and not the check for
  // repeated ids.
  it.each([
    ['nothing done', reportOf([])],
    ['31 items', reportOf(Array.from({ length: 31 }, (_, i) => ({ ...ITEM, id: `${i}` })))],
    ['no quantity', reportOf([{ ...ITEM, quantity: 0 }])],
    ['too much', reportOf([{ ...ITEM, quantity: 1_000_001 }])],
    ['an endless quantity', reportOf([{ ...ITEM, quantity: Number.NaN }])],
    ['a blank name', reportOf([{ ...ITEM, name: ' ' }])],
    ['a date that no calendar has', reportOf([ITEM], { date: '2027-02-29' })],
  ])('refuses %s', (_, report) => {
    expect(v.is(WorkReportData, report)).toBe(false)
  })
})

it('returns a report only with a reason', () => {
  // The two spaces are trimmed to an empty comment, which counts as none. The check covers the
  // whole body, and `v.forward` moves its issue to `comment`.
  const read = v.safeParse(ReviewReportBody, { status: 'returned', comment: '  ' })
  expect(read.issues?.map((issue) => [v.getDotPath(issue), issue.message])).toEqual([
    ['comment', 'Напишите, что исправить.'],
  ])
  expect(v.is(ReviewReportBody, { status: 'returned' })).toBe(false)
  expect(v.is(ReviewReportBody, { status: 'confirmed' })).toBe(true)
})

it('reads works of a service that does not name their place yet', () => {
  const work = {
    lineId: 'l',
    estimateId: 'e',
    estimateTitle: '',
    catalogItemId: null,
    roomId: null,
    name: '',
    unit: '',
    trade: null,
    planned: 0,
    done: 0,
    pending: 0,
    draft: false,
  }
  expect(v.parse(ProjectWork, work)).toEqual({
    ...work,
    formula: null,
    wallId: null,
    elementId: null,
    elementType: null,
  })
})
