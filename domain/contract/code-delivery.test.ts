/*
 * Runs `otpDelivery` over the service's answer fields and compares the whole result, so an extra
 * or missing property fails too. The first table covers the choice of delivery kind and bot name,
 * the second the links that are refused.
 */
import { expect, it } from 'vitest'
import type { OtpDeliveryFields } from '../records/account.ts'
import { type OtpDelivery, otpDelivery } from './code-delivery.ts'

const LINK = 'https://t.me/CrewBot?start=demo'

// The bot's name comes from `telegramBot` if it is well formed, otherwise from the link: "_bot"
// starts with no letter, so "CrewBot" is used.
it.each<[string, OtpDeliveryFields, OtpDelivery]>([
  ['no field', {}, { kind: 'other' }],
  ['only the account', { sentToTelegram: true }, { kind: 'telegram' }],
  [
    'a bot without a link',
    { telegramBot: 'CodeBot' },
    { kind: 'telegram_bot', bot: 'CodeBot', botUrl: 'https://t.me/CodeBot' },
  ],
  [
    'a bot that is no name beside a link',
    { telegramBot: '_bot', botUrl: LINK, sentToTelegram: true },
    { kind: 'telegram_bot', bot: 'CrewBot', botUrl: LINK },
  ],
  [
    'a number to link',
    { needsTelegramLink: true, telegramBot: 'CodeBot', botUrl: LINK },
    { kind: 'telegram_link', bot: 'CodeBot', botUrl: LINK },
  ],
  [
    'a number to link without a link',
    { needsTelegramLink: true, telegramBot: 'CodeBot' },
    { kind: 'other' },
  ],
])('reads %s', (_, fields, delivery) => {
  expect(otpDelivery(fields)).toEqual(delivery)
})

// Each link breaks one rule: the scheme, a trailing slash, a parameter other than `start`, 65
// characters where 64 are allowed, the host, a three-letter name.
it.each([
  'http://t.me/CrewBot',
  'https://t.me/CrewBot/',
  'https://t.me/CrewBot?text=x',
  `https://t.me/CrewBot?start=${'x'.repeat(65)}`,
  'https://t.me.example/CrewBot',
  'https://t.me/Bot',
])('offers no link that leads elsewhere: %s', (botUrl) => {
  expect(otpDelivery({ needsTelegramLink: true, telegramBot: 'CodeBot', botUrl })).toEqual({
    kind: 'other',
  })
})
