import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { Change, PullQuery, PullResponse, PushRequest, RoomData, ServerChange } from './sync.ts'

const ID = '0194f1a2-7c3b-7def-8a11-223344556677'
const OTHER = '0194f1a2-7c3b-7def-8a11-223344556678'
const AT = '2027-01-01T10:00:00.000Z'

const project = { entity: 'project', id: ID, updatedAt: AT, data: { name: ' Лесная 150 ' } }
const room = {
  entity: 'room',
  id: ID,
  updatedAt: AT,
  data: { projectId: OTHER, sortOrder: 0, room: { id: ID, name: 'Кухня', walls: [] } },
}
const photo = {
  entity: 'photo',
  id: ID,
  updatedAt: AT,
  data: { projectId: OTHER, takenAt: AT, contentType: 'image/jpeg' },
}
const report = {
  entity: 'report',
  id: ID,
  updatedAt: AT,
  data: {
    projectId: OTHER,
    memberId: 'ivan',
    date: '2027-01-01',
    day: 'full',
    items: [
      {
        id: 'a',
        lineId: null,
        estimateId: null,
        catalogItemId: null,
        name: 'Стяжка',
        unit: 'м²',
        roomId: null,
        quantity: 1,
      },
    ],
  },
}

describe('Change', () => {
  it('carries the listed fields only, trimmed and with defaults', () => {
    expect(v.parse(Change, { ...project, secret: 1 })).toEqual({
      ...project,
      deleted: false,
      data: { name: 'Лесная 150' },
    })
  })

  it('holds a room under its own id', () => {
    const read = v.safeParse(Change, { ...room, id: OTHER })
    expect(read.issues?.map((issue) => [v.getDotPath(issue), issue.message])).toEqual([
      ['data.room.id', 'room.id должен совпадать с id записи'],
    ])
    expect(v.is(Change, room)).toBe(true)
    expect(v.is(ServerChange, { ...room, id: OTHER, revision: 3 })).toBe(true)
  })

  it.each([
    ['an unknown kind', { ...project, entity: 'note' }],
    ['a name of blanks', { ...project, data: { name: '  ' } }],
    ['a sample that is none', { ...project, data: { name: 'a', sample: false } }],
    ['a time without a zone', { ...project, updatedAt: '2027-01-01T10:00:00' }],
    ['a photo without a width', { ...photo, data: { ...photo.data, width: 0 } }],
    ['a photo of another type', { ...photo, data: { ...photo.data, contentType: 'image/gif' } }],
  ])('refuses %s', (_, change) => {
    expect(v.is(Change, change)).toBe(false)
  })
})

it('limits a push to 500 changes', () => {
  const changes = Array.from({ length: 501 }, () => project)
  expect(v.is(PushRequest, { changes })).toBe(false)
  expect(v.is(PushRequest, { changes: changes.slice(1) })).toBe(true)
})

it('bounds what a room record gathers', () => {
  const input = { id: ID, text: 'стена 1 4 метра', at: AT, source: 'voice' }
  const inputs = Array.from({ length: 201 }, () => input)
  const edits = (count: number) => Array.from({ length: count }, () => ({ seq: 1, before: null }))
  const withEdits = (elements: object) => ({ ...room.data, siteEdits: { seq: 1, elements } })
  const manyKeys = Object.fromEntries(Array.from({ length: 301 }, (_, i) => [`${i}`, edits(1)]))

  expect(v.is(RoomData, { ...room.data, inputs })).toBe(false)
  expect(v.is(RoomData, { ...room.data, inputs: inputs.slice(1) })).toBe(true)
  expect(v.is(RoomData, withEdits({ a: edits(6) }))).toBe(false)
  expect(v.is(RoomData, withEdits({ ['x'.repeat(101)]: edits(1) }))).toBe(false)
  expect(v.is(RoomData, withEdits(manyKeys))).toBe(true)
})

describe('PullQuery', () => {
  it.each([
    [{}, { since: 0, limit: 500 }],
    [
      { since: '12', limit: '20' },
      { since: 12, limit: 20 },
    ],
  ])('reads the texts %j', (query, read) => {
    expect(v.parse(PullQuery, query)).toEqual(read)
  })

  it.each([{ limit: '501' }, { limit: '0' }, { since: '-1' }, { since: '1.5' }, { since: '' }])(
    'refuses %j',
    (query) => {
      expect(v.is(PullQuery, query)).toBe(false)
    },
  )
})

it('refuses a whole page when a photo or a report lacks what the service adds', () => {
  const page = (change: object) => ({ changes: [change], revision: 1, hasMore: false, access: 1 })
  const review = { status: 'submitted', comment: null, reviewedAt: null, reviewedBy: null }

  expect(v.is(PullResponse, page({ ...photo, revision: 1 }))).toBe(false)
  expect(v.is(PullResponse, page({ ...photo, revision: 1, uploaded: true }))).toBe(true)
  expect(v.is(PullResponse, page({ ...report, revision: 1 }))).toBe(false)
  expect(v.is(PullResponse, page({ ...report, revision: 1, review }))).toBe(true)
})
