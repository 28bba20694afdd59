import type { MeResponse, OtpVerifyResponse } from '@crew/domain/records/account'
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest'
import { createBrigade, startTestService, type TestService } from '../testing/test-service.ts'

let service: TestService
let nowMs = Date.UTC(2027, 0, 1)
const lines: string[] = []

beforeAll(async () => {
  service = await startTestService({ now: () => nowMs, print: (line) => lines.push(line) })
})
afterAll(() => service.close())
beforeEach(async () => {
  await service.dev('POST', '/reset')
  lines.length = 0
})

const request = (phone: string) => service.call('POST', '/auth/otp/request', { phone })
const verify = (phone: string, code: string) =>
  service.call<OtpVerifyResponse>('POST', '/auth/otp/verify', { phone, code })

describe('asking for a sign-in code', () => {
  it.each([
    ['+996 555 000 001', '+996555000001'],
    ['0555 00-00-01', '+996555000001'],
    ['8 (701) 000 00 01', '+77010000001'],
    ['79160000001', '+79160000001'],
  ])('knows %s', async (typed, phone) => {
    expect(await request(typed)).toMatchObject({
      status: 200,
      body: { phone, expiresIn: 600, retryAfter: 60 },
    })
    expect(lines).toEqual([expect.stringMatching(`${phone.slice(1)}: \\d{6}$`)])
  })

  it.each(['', '555000001', '99655500000', '1 555 000 00 01'])('refuses "%s"', async (typed) => {
    const body = { error: 'bad_phone', message: 'Проверьте номер телефона.' }
    expect(await request(typed)).toEqual({ status: 400, body })
  })

  it.each([
    ['02', { sentToTelegram: true }],
    ['03', { telegramBot: 'StandInCodeBot' }],
    ['04', { needsTelegramLink: true, botUrl: 'https://t.me/StandInCodeBot?start=demo' }],
  ])('says how the code reaches a number that ends in %s', async (end, delivery) => {
    expect((await request(`+9965550000${end}`)).body).toMatchObject(delivery)
    expect((await request(`+9965550000${end}`)).body).toMatchObject(delivery)
  })

  it('keeps the code of the last minute', async () => {
    const phone = '+996555000001'
    await request(phone)
    nowMs += 20_000
    expect(await request(phone)).toMatchObject({
      status: 429,
      body: { error: 'too_soon', retryAfter: 40, phone },
    })
    expect(lines).toHaveLength(1)

    nowMs += 40_000
    expect((await request(phone)).status).toBe(200)
    expect(lines).toHaveLength(2)
  })
})

describe('signing in', () => {
  const phone = '+996555000001'
  const codeOf = async () =>
    (await service.dev<{ code: string }>('GET', '/code?phone=996 555 000001')).body.code

  it('takes a code once, and ends a session alone', async () => {
    await request(phone)
    const code = await codeOf()
    const first = await verify(phone, code)
    expect(first).toMatchObject({ status: 200, body: { user: { phone }, isNew: true } })
    expect(await verify(phone, code)).toMatchObject({
      status: 400,
      body: { error: 'code_expired' },
    })

    const again = await service.signIn(phone)
    expect(again.user).toEqual(first.body.user)
    expect((await again.call('POST', '/auth/logout')).status).toBe(204)
    expect(await again.call('GET', '/me')).toEqual({
      status: 401,
      body: { error: 'unauthorized', message: 'Нужно войти.' },
    })
    const me = await fetch(`${service.url}/api/me`, {
      headers: { authorization: `Bearer ${first.body.token}` },
    })
    expect(await me.json()).toMatchObject({ user: { phone }, brigades: [] })
  })

  it('counts wrong codes down and then wants a new one', async () => {
    await request(phone)
    const code = await codeOf()
    const wrong = code === '000000' ? '000001' : '000000'
    for (const attemptsLeft of [4, 3, 2, 1, 0]) {
      expect(await verify(phone, wrong)).toMatchObject({
        status: 400,
        body: { error: 'wrong_code', attemptsLeft },
      })
    }
    expect((await verify(phone, code)).body).toMatchObject({ error: 'code_expired' })
  })

  it('lets a code go after ten minutes', async () => {
    await request(phone)
    const code = await codeOf()
    nowMs += 600_000
    expect((await verify(phone, code)).body).toMatchObject({ error: 'code_expired' })
  })
})

describe('brigades', () => {
  it.each([
    ['+996555000001', 'KG', 'KGS'],
    ['+77010000001', 'KZ', 'KZT'],
    ['+79160000001', 'RU', 'RUB'],
  ])('of %s work in %s', async (phone, region, currency) => {
    const foreman = await service.signIn(phone)
    const answer = await foreman.call('POST', '/brigades', { name: ' Мастера ' })
    const brigade = { name: 'Мастера', region, currency, role: 'foreman', allProjects: true }
    expect(answer).toMatchObject({ status: 200, body: { brigade } })
  })

  it('are listed as they were joined, and left by masters only', async () => {
    const foreman = await service.signIn('+996555000001')
    const master = await service.signIn('+996555000002')
    const own = await createBrigade(master, 'Своя')
    const other = await createBrigade(foreman)
    await service.dev('POST', '/members', { brigadeId: other.id, phone: master.user.phone })
    const names = async () =>
      (await master.call<MeResponse>('GET', '/me')).body.brigades.map(({ name }) => name)
    expect(await names()).toEqual(['Своя', 'Мастера'])

    const leave = (brigadeId: string) =>
      master.call('DELETE', `/brigades/${brigadeId}/members/${master.user.id}`)
    expect(await leave(own.id)).toMatchObject({ status: 409, body: { error: 'last_foreman' } })
    expect(await leave(other.id)).toEqual({ status: 204, body: undefined })
    expect(await names()).toEqual(['Своя'])
    expect(await master.call('GET', `/brigades/${other.id}/onboarding`)).toEqual({
      status: 404,
      body: { error: 'brigade_not_found', message: 'Вы больше не в этой бригаде.' },
    })
  })
})
