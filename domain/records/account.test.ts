/*
 * Runs request bodies through the account schemas to pin what they fill in, refuse and trim. The
 * cases share no state, so each can be read and changed alone.
 */
import * as v from 'valibot'
import { expect, it } from 'vitest'
import { AddMemberBody, BrigadeName, UpdateBrigadeBody, UpdateMemberBody } from './account.ts'

it('takes a new member by phone alone', () => {
  expect(v.parse(AddMemberBody, { phone: '+996555123456' })).toEqual({
    phone: '+996555123456',
    role: 'master',
    allProjects: false,
    projectIds: [],
  })
})

it.each([
  ['a short phone', AddMemberBody, { phone: '1234' }],
  ['a project that is no id', AddMemberBody, { phone: '12345', projectIds: ['x'] }],
  [
    'one trade twice',
    UpdateMemberBody,
    {
      trades: [
        { trade: 'tiler', level: 'elite' },
        { trade: 'tiler', level: 'economy' },
      ],
    },
  ],
  ['a change of nothing', UpdateBrigadeBody, {}],
  ['a week without a day off', UpdateBrigadeBody, { workWeek: 7 }],
  ['a name of blanks', BrigadeName, '  '],
  ['a long name', BrigadeName, 'x'.repeat(121)],
])('refuses %s', (_, schema, value) => {
  expect(v.is(schema, value)).toBe(false)
})

it('takes names that clear, and trims the others', () => {
  // null gets through because the member's name is nullish, which a brigade's name is not.
  expect(v.is(UpdateMemberBody, { name: null })).toBe(true)
  expect(v.parse(UpdateMemberBody, { name: ' ' })).toEqual({ name: '' })
  // The padded value is 122 characters long and still passes, since the blanks go before the
  // length is measured against 120.
  expect(v.parse(BrigadeName, ` ${'x'.repeat(120)} `)).toHaveLength(120)
})
