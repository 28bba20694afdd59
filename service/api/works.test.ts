import type { PurchasesResponse } from '@crew/domain/records/purchases'
import type { ProjectWorksResponse } from '@crew/domain/records/reports'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { item, project, report, room } from '../testing/changes.ts'
import { startTeam, type Team } from '../testing/test-service.ts'

const now = () => Date.UTC(2027, 0, 20)
const flat = project()
const kitchen = room(flat.id)

let team: Team
beforeEach(async () => {
  team = await startTeam({ now })
})
afterEach(() => team.service.close())

const ask = <Body>(view: string) =>
  team.master.call<Body>('GET', `${team.home}/projects/${flat.id}/${view}`)

describe('the works of a project', () => {
  it('follow from its rooms and its reports', async () => {
    await team.push(team.foreman, flat, kitchen)
    const works = async () => (await ask<ProjectWorksResponse>('works')).body.works
    const [plaster, screed, sockets] = await works()
    expect(plaster).toMatchObject({
      estimateId: flat.id,
      estimateTitle: 'Смета',
      roomId: kitchen.id,
      name: 'Штукатурка стен',
      unit: 'м²',
      trade: 'plasterer',
      planned: 28.77, // 12 m by 2.7 m without the window and the door
      done: 0,
      pending: 0,
    })
    expect(screed).toMatchObject({
      name: 'Стяжка пола',
      trade: 'plasterer',
      planned: 8.76, // without the box of the vent
    })
    expect(sockets).toMatchObject({ name: 'Установка розеток', trade: 'electrician', planned: 0 })

    const { lineId } = plaster!
    await team.push(
      team.master,
      report(flat.id, team.master.user.id, { items: [item({ lineId, quantity: 5 })] }),
    )
    expect((await works())[0]).toMatchObject({ done: 0, pending: 5 })

    const change = { projectId: flat.id, hide: [lineId], second: true }
    await team.service.dev('POST', '/works', change)
    expect((await works()).map(({ name, estimateTitle }) => [name, estimateTitle])).toEqual([
      ['Стяжка пола', 'Смета'],
      ['Установка розеток', 'Доп. работы'],
    ])
  })

  it('are asked for with a known project', async () => {
    expect(await ask('works')).toMatchObject({ status: 404, body: { error: 'project_not_found' } })
  })
})

describe('the purchases of a project', () => {
  it('list its materials, and remember what is bought', async () => {
    await team.push(team.foreman, flat)
    expect(await ask('purchases')).toMatchObject({ status: 404, body: { error: 'no_purchases' } })

    await team.push(team.foreman, kitchen, room(flat.id))
    const { purchases } = (await ask<PurchasesResponse>('purchases')).body
    expect(purchases).toMatchObject({ buyer: 'brigade', prices: true, currency: 'KGS' })
    expect(
      purchases.groups.flatMap(({ phase, rows }) => rows.map((row) => ({ phase, ...row }))),
    ).toEqual([
      expect.objectContaining({ phase: 'rough', name: 'Кабель 3×2,5', quantity: 20, price: 9000 }),
      expect.objectContaining({ phase: 'walls', name: 'Штукатурка', quantity: 15, price: 45000 }),
    ])

    const { key } = purchases.groups[0]!.rows[0]!
    const mark = async (body: object) => {
      const path = `${team.home}/projects/${flat.id}/purchases/marks`
      return team.master.call<PurchasesResponse>('PUT', path, { phase: 'rough', key, ...body })
    }
    const markOf = ({ body }: Awaited<ReturnType<typeof mark>>) =>
      body.purchases.groups[0]!.rows[0]!.mark
    expect(markOf(await mark({ quantity: 20 }))).toMatchObject({
      quantity: 20,
      author: 'brigade',
      by: team.master.user.phone,
    })
    expect(markOf(await mark({ quantity: null }))).toBeNull()
    expect(await mark({ phase: 'walls', quantity: 1 })).toMatchObject({
      status: 404,
      body: { error: 'row_not_found' },
    })

    await team.service.dev('POST', '/purchases', {
      projectId: flat.id,
      buyer: 'client',
      prices: false,
    })
    expect((await ask('purchases')).body).toMatchObject({
      purchases: { buyer: 'client', prices: false },
    })
  })
})
