/*
 * Checks the request bodies for schedules, payments, payment stages, purchase marks and stage
 * acceptance. Most cases sit at a limit: the least value that passes in one test, and a value just
 * outside in another.
 */
import * as v from 'valibot'
import { expect, it } from 'vitest'
import { PaymentInput, PutPaymentStagesBody } from './payments.ts'
import { PurchaseMarkBody } from './purchases.ts'
import { AcceptStageBody, PutScheduleBody } from './schedule.ts'

it('takes a schedule without ends', () => {
  expect(v.parse(PutScheduleBody, { startDate: null })).toEqual({ startDate: null, ends: {} })
  expect(v.parse(PutScheduleBody, { startDate: null, ends: { tile: '2027-03-01' } }).ends).toEqual({
    tile: '2027-03-01',
  })
})

/**
 * Unchanged, this payment must pass, as the last test checks, so the cases that replace `amount`
 * fail by the amount alone.
 */
const payment = { amount: 1, paidOn: '2027-01-01', method: 'cash' }
const stage = { title: 'Аванс', amount: 0 }

// `roof` fails as a key, since the record takes only names from PurchasePhase. The name ` я ` is
// one letter once trimmed, and two are needed.
it.each([
  [
    'an end that no calendar has',
    PutScheduleBody,
    { startDate: null, ends: { tile: '2027-02-30' } },
  ],
  ['an end of no phase', PutScheduleBody, { startDate: null, ends: { roof: '2027-03-01' } }],
  ['a payment of nothing', PaymentInput, { ...payment, amount: 0 }],
  ['a payment without end', PaymentInput, { ...payment, amount: 1_000_000_000_001 }],
  ['31 stages', PutPaymentStagesBody, { stages: Array.from({ length: 31 }, () => stage) }],
  ['a stage without a title', PutPaymentStagesBody, { stages: [{ ...stage, title: ' ' }] }],
  ['a mark of nothing', PurchaseMarkBody, { phase: 'tile', key: 'клей|мешок', quantity: 0 }],
  ['an acceptance by one letter', AcceptStageBody, { name: ' я ' }],
])('refuses %s', (_, schema, value) => {
  expect(v.is(schema, value)).toBe(false)
})

it('takes the least that counts', () => {
  expect(v.is(PaymentInput, payment)).toBe(true)
  // Null passes where 0 is refused, because it removes the mark.
  expect(v.is(PurchaseMarkBody, { phase: 'tile', key: 'клей|мешок', quantity: null })).toBe(true)
  expect(v.is(AcceptStageBody, { name: 'Ия' })).toBe(true)
})
