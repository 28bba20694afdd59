// How a one-time sign-in code reaches the user, read from the fields that the service adds
// to its answers. Links are shown to the user, so only those to the messenger itself count.

import type { OtpDeliveryFields } from '../records/account.ts'

/** The messenger's public-link host. */
const LINK_HOST = 'https://t.me/'

const BOT_NAME = /^[A-Za-z]\w{3,31}$/
const BOT_LINK = /^https:\/\/t\.me\/([A-Za-z]\w{3,31})(?:\?start=[\w-]{1,64})?$/

export type OtpDelivery =
  /** The number must first be linked: the user opens the bot once and shares it. */
  | { kind: 'telegram_link'; bot: string; botUrl: string }
  /** The code came to the chat with the bot. */
  | { kind: 'telegram_bot'; bot: string; botUrl: string }
  /** The code came to the user's account; there is no link to offer. */
  | { kind: 'telegram' }
  | { kind: 'other' }

export function otpDelivery(fields: OtpDeliveryFields): OtpDelivery {
  const link = BOT_LINK.exec(fields.botUrl ?? '')
  const named = fields.telegramBot && BOT_NAME.test(fields.telegramBot) ? fields.telegramBot : null
  const bot = named ?? link?.[1]

  if (fields.needsTelegramLink) {
    return link && bot ? { kind: 'telegram_link', bot, botUrl: link[0] } : { kind: 'other' }
  }
  if (bot) return { kind: 'telegram_bot', bot, botUrl: link?.[0] ?? LINK_HOST + bot }
  return { kind: fields.sentToTelegram ? 'telegram' : 'other' }
}
