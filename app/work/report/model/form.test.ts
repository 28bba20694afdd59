import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { item, photo, reportData, work } from '../../../testing/reports'
import { buildReport, mistakes, newReportMeta } from './build'
import { emptyForm, formFromReport, keepGoneWorks, ReportFormState, takeBackWorks } from './form'
import {
  addOther,
  applyDictated,
  applyPrevious,
  checkWork,
  chooseWalls,
  fillRemaining,
  patchOther,
  stepQuantity,
  toggleWall,
  typeQuantity,
  uncheckWork,
} from './form-edits'

const plaster = work('plaster', { planned: 40, done: 10 })
const paint = work('paint', { name: 'Покраска', planned: 5, done: 5 })
const works = [plaster, paint]
const empty = { ...emptyForm('2027-01-01', 0), photos: [photo] }
const ids = () => {
  let next = 0
  return () => `id${++next}`
}
const options = {
  projectId: reportData().projectId,
  memberId: 'u1',
  works,
  order: ['paint', 'plaster'],
  today: '2027-01-01',
}

const ticked = checkWork(empty, plaster, { itemId: 'i', quick: 'walls', openWalls: ['a', 'b'] })

describe('a ticked work', () => {
  it('offers what is left with the open walls, or nothing when it is finished', () => {
    expect(ticked.lines.plaster).toMatchObject({
      quantity: '30',
      auto: 'remaining',
      wallIds: ['a', 'b'],
    })
    const done = checkWork(empty, paint, { itemId: 'i', quick: 'walls', openWalls: ['a'] })
    expect(done.lines.paint).toMatchObject({ quantity: '', auto: null, wallIds: [] })
  })

  it.each([
    ['their share', 10.8, '10,8'],
    ['never more than is left', 35, '30'],
    ['all that is left when no wall is open', 0, '30'],
  ])('offers for the walls that no report covers %s', (_, openShare, quantity) => {
    const part = { itemId: 'i', quick: 'walls', openWalls: ['a'], openShare } as const
    const { plaster: entry } = checkWork(empty, plaster, { ...part, openWalls: ['a'] }).lines
    expect(entry).toMatchObject({ quantity, auto: 'remaining', wallIds: ['a'] })
  })

  it('keeps only the walls that its amount is for', () => {
    expect(typeQuantity(ticked, 'plaster', '7').lines.plaster).toMatchObject({
      quantity: '7',
      auto: null,
      wallIds: [],
    })
    const byWalls = chooseWalls(ticked, 'plaster', ['b'], 12.345)
    expect(byWalls.lines.plaster).toMatchObject({
      quantity: '12,35',
      auto: 'walls',
      wallIds: ['b'],
    })
    expect(typeQuantity(byWalls, 'plaster', '7').lines.plaster?.wallIds).toEqual(['b'])
    expect(chooseWalls(byWalls, 'plaster', ['a'], null).lines.plaster?.quantity).toBe('12,35')
    expect(chooseWalls(byWalls, 'plaster', [], 5).lines.plaster?.quantity).toBe('')
    expect(fillRemaining(byWalls, plaster).lines.plaster).toMatchObject({
      quantity: '30',
      auto: 'room',
      wallIds: [],
    })
  })

  it.each([
    ['typed', typeQuantity(ticked, 'plaster', '7'), '7'],
    ['of chosen walls', chooseWalls(ticked, 'plaster', ['b'], 12), '12'],
    ['that was emptied', typeQuantity(ticked, 'plaster', ''), '30'],
  ])('taken off by a slip comes back with its amount, one %s', (_, form, quantity) => {
    const off = uncheckWork(form, 'plaster')
    expect(off.lines).toEqual({})
    const back = checkWork(off, plaster, { itemId: 'new', quick: 'walls', openWalls: ['a', 'b'] })
    expect(back.lines.plaster?.quantity).toBe(quantity)
    expect(v.parse(ReportFormState, off)).toEqual(off)
  })

  it('counts each wall once, and leaves a typed amount without walls', () => {
    const shareOf = (wallIds: string[]) => wallIds.length * 10
    const tap = (form: ReportFormState, wallId: string) =>
      toggleWall(form, 'plaster', wallId, shareOf)
    const one = tap(ticked, 'a')
    expect(one.lines.plaster).toMatchObject({ quantity: '10', auto: 'walls', wallIds: ['b'] })
    expect(tap(one, 'a').lines.plaster).toMatchObject({ quantity: '20', wallIds: ['b', 'a'] })
    expect(tap(one, 'b').lines.plaster).toMatchObject({ quantity: '', auto: null, wallIds: [] })
    expect(tap(typeQuantity(one, 'plaster', '7'), 'b').lines.plaster?.quantity).toBe('7')
  })

  it.each([
    ['2,5', 1, '3'],
    ['2,5', -1, '2'],
    ['1', -1, ''],
    ['', 1, '1'],
  ])('steps from "%s" by %i to "%s"', (from, step, to) => {
    const typed = typeQuantity(ticked, 'plaster', from)
    expect(stepQuantity(typed, 'plaster', step).lines.plaster?.quantity).toBe(to)
  })
})

describe('filling many works at once', () => {
  const previous = [
    { ...item('x', { lineId: 'plaster' }), wallIds: ['a'] },
    { ...item('y', { name: 'Вынос мусора', unit: 'мешок' }), wallIds: [] },
  ]

  it('repeats the previous report once', () => {
    const once = applyPrevious(empty, previous, 'half', ids())
    expect(once.added).toBe(2)
    expect(once.state.lines.plaster).toMatchObject({
      quantity: '',
      auto: 'fill',
      prevWallIds: ['a'],
    })
    expect(once.state).toMatchObject({
      day: 'half',
      others: [{ name: 'Вынос мусора', auto: 'fill' }],
    })

    const twice = applyPrevious(once.state, previous, 'full', ids())
    expect(twice).toMatchObject({ added: 0, state: { day: 'full', assist: ['repeat'] } })
  })

  it('enters dictated works over repeated ones, under the same item', () => {
    const repeated = applyPrevious(empty, previous, 'full', ids()).state
    const said = { quantity: 6, wallIds: [], how: 'said' as const }
    const dictated = applyDictated(repeated, [{ work: plaster, quantity: said }], 'half', ids())
    expect(dictated.lines.plaster).toEqual({
      itemId: 'id1',
      quantity: '6',
      auto: null,
      wallIds: [],
      work: expect.objectContaining({ name: 'Штукатурка' }),
    })
    expect(dictated).toMatchObject({ day: 'half', assist: ['repeat', 'voice'] })

    const unsaid = { quantity: null, wallIds: [], how: 'none' as const }
    const named = applyDictated(dictated, [{ work: plaster, quantity: unsaid }], null, ids())
    expect(named.lines.plaster, 'named again without an amount').toEqual(dictated.lines.plaster)
  })
})

describe('building the report', () => {
  it('takes the works as they are listed and the texts without their edges', () => {
    const other = patchOther(addOther(ticked, 'o'), 'o', {
      name: ' Вынос мусора ',
      unit: 'мешок',
      quantity: '1,006',
    })
    const form = { ...other, note: ` ${'я'.repeat(1000)} ` }
    const meta = newReportMeta(5_000, 0, ['voice', 'voice'])
    const { data } = buildReport(form, { ...options, meta })
    expect(data?.items.map(({ name, quantity }) => [name, quantity])).toEqual([
      ['Штукатурка', 30],
      ['Вынос мусора', 1.01],
    ])
    expect(data?.note).toHaveLength(1000)
    expect(data?.meta).toEqual({ durationSec: 0, source: 'app', assist: ['voice'] })
  })

  const blank = typeQuantity(ticked, 'plaster', '')
  const tiny = typeQuantity(ticked, 'plaster', '0,004')
  const noPhoto: ReportFormState = { ...ticked, photos: [] }
  const unnamed = addOther(empty, 'o')
  const longNamed = patchOther(unnamed, 'o', { name: 'я'.repeat(301), unit: 'день', quantity: '1' })
  const tooLong = (max: number) => `Слишком длинно: не больше ${max} знаков`
  const many = Array.from({ length: 31 }, (_, i) => `o${i}`).reduce(
    (form, key) =>
      patchOther(addOther(form, key), key, { name: 'Уборка', unit: 'день', quantity: '1' }),
    empty,
  )

  it.each([
    ['nothing ticked', empty, 'Отметьте хотя бы одну работу.'],
    ['a blank amount', blank, 'Проверьте объёмы: впишите объём.'],
    [
      'an amount that rounds to nothing',
      tiny,
      'Проверьте объёмы: объём — число больше нуля, например 12,5.',
    ],
    ['another work without a name', unnamed, 'Проверьте объёмы: напишите, что за работа.'],
    ['too many works', many, 'Не больше 30 работ в отчёте.'],
    ['tomorrow', { ...ticked, date: '2027-01-02' }, 'Дата не может быть позже сегодняшней.'],
    ['a long comment', { ...ticked, note: 'я'.repeat(1001) }, tooLong(1000)],
    ['a long name', longNamed, tooLong(300)],
    ['no photo', noPhoto, 'Снимите хотя бы одно фото — без него отчёт не сохранить.'],
    [
      'a day that does not exist',
      { ...ticked, date: '2026-02-30' },
      'Проверьте отчёт: что-то заполнено неверно.',
    ],
  ] as const)('refuses %s', (_, form, message) => {
    const { errors } = buildReport(form, options)
    expect(errors && mistakes(errors)[0]?.message).toBe(message)
  })
})

describe('works and the list that they come from', () => {
  const data = reportData({
    items: [
      item('i1', { lineId: 'plaster', quantity: 5.5, wallIds: ['a'] }),
      item('i2', { lineId: 'plaster' }),
      item('i3', { lineId: 'gone', name: 'Стяжка' }),
      item('i4', { name: 'Вынос мусора' }),
    ],
  })

  it('a stored report finds its works, and rows for what is not listed', () => {
    const form = formFromReport(data, works, [], 0)
    expect(form.lines).toMatchObject({ plaster: { itemId: 'i1', quantity: '5,5', wallIds: ['a'] } })
    expect(form.others.map(({ key, fixed }) => [key, fixed])).toEqual([
      ['i2', true],
      ['i3', true],
      ['i4', false],
    ])
  })

  it('a ticked work that leaves the estimate is still shown and sent, until it is back', () => {
    const list = [paint]
    const form = keepGoneWorks(ticked, list)
    expect(form.lines).toEqual({})
    expect(form.others).toMatchObject([
      { key: 'i', fixed: true, name: 'Штукатурка', quantity: '30' },
    ])

    const { data: sent } = buildReport(form, { ...options, works: list })
    expect(sent?.items).toMatchObject([
      { id: 'i', lineId: 'plaster', quantity: 30, wallIds: ['a', 'b'] },
    ])
    expect(takeBackWorks(form, works)).toMatchObject({
      lines: { plaster: { itemId: 'i', quantity: '30', wallIds: ['a', 'b'] } },
      others: [],
    })
    expect(keepGoneWorks(ticked, works)).toBe(ticked)
  })

  it('a work of an earlier draft that nobody can name is left to the crew', () => {
    const { work: _, ...entry } = ticked.lines.plaster ?? {}
    const draft = { ...ticked, lines: { plaster: entry } }
    const form = keepGoneWorks(v.parse(ReportFormState, draft), [])
    expect(form.others).toMatchObject([{ fixed: false, name: '', quantity: '30' }])
  })
})
