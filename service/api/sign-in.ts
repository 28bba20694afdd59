// Signing in by a one-time code. No code leaves this machine: it stands on the console.

import { randomBytes, randomInt, randomUUID } from 'node:crypto'
import type {
  MeResponse,
  OtpDeliveryFields,
  OtpRequestBody,
  OtpRequestResponse,
  OtpVerifyBody,
  OtpVerifyResponse,
  PublicUser,
} from '@crew/domain/records/account'
import { tokenHash, type UserCall } from '../http/callers.ts'
import { Refusal } from '../http/refusal.ts'
import type { Visit } from '../http/route.ts'
import type { StoredUser } from '../store/model.ts'
import type { Store } from '../store/store.ts'
import { myBrigades } from './brigades.ts'

const CODE_SECONDS = 600
const NEW_CODE_SECONDS = 60
const ATTEMPTS = 5

const BOT = 'StandInCodeBot'

/** How the code is said to travel, by the last two digits of the number. */
const DELIVERIES = new Map<string, OtpDeliveryFields>([
  ['02', { sentToTelegram: true }],
  ['03', { telegramBot: BOT }],
  ['04', { needsTelegramLink: true, telegramBot: BOT, botUrl: `https://t.me/${BOT}?start=demo` }],
])

export function requestCode({
  context,
  body,
}: Visit & { body: OtpRequestBody }): OtpRequestResponse {
  const { store, now, print } = context
  const phone = phoneNumber(body.phone)
  const delivery = DELIVERIES.get(phone.slice(-2)) ?? {}

  const last = store.get('code', phone)
  const retryAfter = last ? NEW_CODE_SECONDS - Math.floor((now() - last.sentAtMs) / 1000) : 0
  if (last && !last.used && retryAfter > 0) {
    const message = 'Код уже отправлен. Подождите немного.'
    throw new Refusal(429, 'too_soon', message, { retryAfter, phone, ...delivery })
  }

  const code = String(randomInt(1_000_000)).padStart(6, '0')
  store.put('code', { id: phone, code, sentAtMs: now(), attemptsLeft: ATTEMPTS, used: false })
  print(`Sign-in code for ${phone}: ${code}`)
  return { phone, expiresIn: CODE_SECONDS, retryAfter: NEW_CODE_SECONDS, ...delivery }
}

export function verifyCode({ context, body }: Visit & { body: OtpVerifyBody }): OtpVerifyResponse {
  const { store, now } = context
  const phone = phoneNumber(body.phone)
  const sent = store.get('code', phone)
  const expired = !sent || sent.used || now() - sent.sentAtMs >= CODE_SECONDS * 1000
  if (expired || sent.attemptsLeft === 0) {
    throw new Refusal(400, 'code_expired', 'Код больше не действует. Запросите новый.')
  }
  if (body.code.trim() !== sent.code) {
    const attemptsLeft = sent.attemptsLeft - 1
    store.put('code', { ...sent, attemptsLeft })
    throw new Refusal(400, 'wrong_code', 'Неверный код.', { attemptsLeft })
  }

  store.put('code', { ...sent, used: true })
  const known = userByPhone(store, phone)
  const user = known ?? addUser(store, phone)
  const token = randomBytes(32).toString('base64url')
  store.put('session', { id: tokenHash(token), userId: user.id })
  return { token, user: publicUser(user), isNew: !known }
}

export function signOut({ context, session }: UserCall): void {
  context.store.remove('session', session.id)
}

export function me({ context, user }: UserCall): MeResponse {
  return { user: publicUser(user), brigades: myBrigades(context, user.id) }
}

/** The number with its country code: "+996555000001". */
export function phoneNumber(text: string): string {
  const digits = text.replace(/\D/g, '')
  if (/^(996\d{9}|7\d{10})$/.test(digits)) return `+${digits}`
  if (/^0\d{9}$/.test(digits)) return `+996${digits.slice(1)}`
  if (/^8\d{10}$/.test(digits)) return `+7${digits.slice(1)}`
  throw new Refusal(400, 'bad_phone', 'Проверьте номер телефона.')
}

export function userByPhone(store: Store, phone: string): StoredUser | undefined {
  return store.all('user').find((user) => user.phone === phone)
}

export function addUser(store: Store, phone: string, name: string | null = null): StoredUser {
  const user = { id: randomUUID(), phone, name }
  store.put('user', user)
  return user
}

function publicUser({ id, phone, name }: StoredUser): PublicUser {
  return { id, phone, name }
}
