// How a sign-in code reaches the user, handed from the phone screen to the code screen as route
// parameters and told there in words.

import { type OtpDelivery, otpDelivery } from '@crew/domain/contract/code-delivery'

/** All are texts; a flag is "1" or missing. */
export type CodeScreenParams = {
  phone?: string
  retryAfter?: string
  telegramBot?: string
  botUrl?: string
  needsTelegramLink?: string
  sentToTelegram?: string
}

export function codeScreenParams(
  phone: string,
  retryAfter: number,
  delivery: OtpDelivery | undefined,
): CodeScreenParams {
  const params: CodeScreenParams = { phone, retryAfter: String(retryAfter) }
  switch (delivery?.kind) {
    case 'telegram':
      return { ...params, sentToTelegram: '1' }
    case 'telegram_bot':
      return { ...params, telegramBot: delivery.bot, botUrl: delivery.botUrl }
    case 'telegram_link':
      return {
        ...params,
        telegramBot: delivery.bot,
        botUrl: delivery.botUrl,
        needsTelegramLink: '1',
      }
    default:
      return params
  }
}

export function deliveryFromParams(params: CodeScreenParams): OtpDelivery {
  return otpDelivery({
    telegramBot: params.telegramBot,
    botUrl: params.botUrl,
    needsTelegramLink: params.needsTelegramLink === '1',
    sentToTelegram: params.sentToTelegram === '1',
  })
}

const NOTES: Record<OtpDelivery['kind'], string> = {
  telegram_link: 'Код придёт в Telegram, в чат с ботом',
  telegram_bot: 'Код отправлен в Telegram — чат с ботом',
  telegram: 'Код отправлен в Telegram для номера',
  other: 'Отправили код на номер',
}

export function deliveryNote(delivery: OtpDelivery): string {
  return NOTES[delivery.kind]
}

export const TELEGRAM_LINK_HINT =
  'В боте нажмите «Старт», затем «Поделиться номером» — код придёт туда. Это нужно один раз.'
