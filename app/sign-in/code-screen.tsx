// The second step of signing in: the six digits that came by message or in the messenger's chat.
// A full code is sent at once, so a pasted or autofilled one signs in by itself.

import { ApiRequestError, NetworkError, reportedMessage } from '@crew/data/errors'
import { useAuth } from '@crew/data/react/auth'
import type { UnsentWork } from '@crew/data/session'
import { formatDuration } from '@crew/data/voice-texts'
import { otpDelivery } from '@crew/domain/contract/code-delivery'
import { useLocalSearchParams, useRouter } from 'expo-router'
import { useEffect, useRef, useState } from 'react'
import { StyleSheet } from 'react-native'
import { openLink } from '../platform/links'
import { Button } from '../ui/button'
import { useConfirm } from '../ui/confirm'
import { ErrorText } from '../ui/error-text'
import { Text, type TextInputHandle } from '../ui/text'
import { TextBox } from '../ui/text-box'
import { colors, family, space, type } from '../ui/theme'
import { titleStyle } from '../ui/title-style'
import { formatPhone } from '../ui/vocabulary/phone'
import { plural } from '../ui/vocabulary/words'
import {
  type CodeScreenParams,
  deliveryFromParams,
  deliveryNote,
  TELEGRAM_LINK_HINT,
} from './delivery'
import { SignInCard, SignInFrame } from './sign-in-frame'

const CODE_LENGTH = 6

export function CodeScreen() {
  const router = useRouter()
  const confirm = useConfirm()
  const { requestOtp, verifyOtp } = useAuth()
  const params = useLocalSearchParams<CodeScreenParams>()
  const phone = params.phone ?? ''

  const [delivery, setDelivery] = useState(() => deliveryFromParams(params))
  const [code, setCode] = useState('')
  const [error, setError] = useState<string | null>(null)
  const [busy, setBusy] = useState(false)
  const [secondsLeft, setSecondsLeft] = useCountdown(Number(params.retryAfter) || 60)
  const input = useRef<TextInputHandle>(null)
  const verifying = useRef(false)
  /** Whose unsent work is still here. */
  const earlierPhone = useRef('')

  const needsLink = delivery.kind === 'telegram_link'

  function typeCode(text: string) {
    const digits = text.replace(/\D/g, '').slice(0, CODE_LENGTH)
    setCode(digits)
    setError(null)
    void verify(digits)
  }

  async function verify(digits: string) {
    if (digits.length !== CODE_LENGTH || verifying.current) return

    verifying.current = true
    setBusy(true)
    setError(null)
    try {
      const me = await verifyOtp(phone, digits, mayDelete)
      if (!me) {
        router.replace({ pathname: '/login', params: { phone: earlierPhone.current } })
        return
      }
      // Going back from the projects must not lead to signing in again.
      if (router.canDismiss()) router.dismissAll()
      router.replace('/')
    } catch (failure) {
      setError(reportedMessage(failure) + attemptsNote(failure))
      if (!(failure instanceof NetworkError)) setCode('')
      input.current?.focus()
    } finally {
      verifying.current = false
      setBusy(false)
    }
  }

  /** Signing in would delete what another user, or a service without its data, has not got yet. */
  function mayDelete({ count, phone: known, isSameNumber }: UnsentWork): Promise<boolean> {
    earlierPhone.current = known
    const records = `${count} ${plural(count, 'запись', 'записи', 'записей')}`
    return confirm({
      title: 'На телефоне есть неотправленное',
      message: isSameNumber
        ? `На сервере больше нет данных этого номера. Единственная копия — на этом телефоне: ${records}. После входа она удалится.`
        : `Замеры, фото или отчёты номера ${formatPhone(known)} ещё не на сервере: ${records}. Если войти с другим номером, они удалятся. Чтобы отправить их, войдите с прежним.`,
      confirm: 'Удалить и войти',
      cancel: isSameNumber ? 'Не входить' : 'Вернуться к прежнему номеру',
      destructive: true,
    })
  }

  async function askForNewCode() {
    setError(null)
    try {
      const answer = await requestOtp(phone)
      setSecondsLeft(answer.retryAfter)
      setDelivery(otpDelivery(answer))
    } catch (failure) {
      if (failure instanceof ApiRequestError) {
        if (failure.retryAfter !== undefined) setSecondsLeft(failure.retryAfter)
        if (failure.delivery && failure.delivery.kind !== 'other') setDelivery(failure.delivery)
      }
      setError(reportedMessage(failure))
    }
  }

  function openBot(bot: string, botUrl: string) {
    openLink(botUrl).catch(() =>
      setError(`Не открылся Telegram. Найдите в нём бота @${bot} и нажмите «Старт».`),
    )
  }

  return (
    <SignInFrame>
      <SignInCard>
        <Text
          accessibilityRole="header"
          aria-level={1}
          style={[titleStyle(28, 'Введите код'), { color: colors.text }]}
        >
          Введите код
        </Text>
        <Text style={type.soft}>
          {deliveryNote(delivery)}
          {'bot' in delivery && <Text style={styles.strong}>{` @${delivery.bot}`}</Text>}
          {'bot' in delivery ? '\nНомер: ' : '\n'}
          <Text style={{ fontFamily: family.mono }}>{formatPhone(phone)}</Text>
        </Text>
        {needsLink && (
          <>
            <Button
              title="Открыть Telegram и получить код"
              onPress={() => openBot(delivery.bot, delivery.botUrl)}
            />
            <Text style={type.note}>{TELEGRAM_LINK_HINT}</Text>
          </>
        )}
        <TextBox
          ref={input}
          value={code}
          onChangeText={typeCode}
          accessibilityLabel="Код из сообщения"
          placeholder="••••••"
          inputMode="numeric"
          autoComplete="one-time-code"
          autoFocus={!needsLink}
          wrong={error !== null}
          style={styles.code}
        />
        <ErrorText text={error} />
        <Button
          title="Войти"
          variant={needsLink ? 'secondary' : 'primary'}
          onPress={() => void verify(code)}
          loading={busy}
          disabled={code.length !== CODE_LENGTH}
        />
        {delivery.kind === 'telegram_bot' && (
          <Button
            title="Открыть чат с ботом"
            variant="ghost"
            icon="send"
            onPress={() => openBot(delivery.bot, delivery.botUrl)}
          />
        )}
        {secondsLeft > 0 ? (
          <Text style={styles.wait}>
            {`Отправить код ещё раз можно через\u00a0${formatDuration(secondsLeft * 1000)}`}
          </Text>
        ) : (
          <Button title="Отправить код ещё раз" variant="secondary" onPress={askForNewCode} />
        )}
        <Button
          title="Изменить номер"
          variant="ghost"
          onPress={() => (router.canGoBack() ? router.back() : router.replace('/login'))}
        />
      </SignInCard>
    </SignInFrame>
  )
}

/** Seconds that run down to 0; a new value replaces the running count. */
function useCountdown(from: number): [number, (seconds: number) => void] {
  const [seconds, setSeconds] = useState(from)
  useEffect(() => {
    if (seconds <= 0) return
    const startMs = Date.now()
    const timer = setTimeout(() => {
      // Timers rest while the user fetches the code from another app.
      const passed = Math.round((Date.now() - startMs) / 1000)
      setSeconds(seconds - Math.max(1, passed))
    }, 1000)
    return () => clearTimeout(timer)
  }, [seconds])

  return [seconds, setSeconds]
}

function attemptsNote(failure: unknown): string {
  const left = failure instanceof ApiRequestError ? failure.attemptsLeft : undefined
  return left === undefined ? '' : ` Осталось попыток: ${left}.`
}

const styles = StyleSheet.create({
  strong: { fontWeight: '600' },
  code: {
    minHeight: 68,
    paddingHorizontal: space.sm,
    fontFamily: family.mono,
    fontSize: 32,
    letterSpacing: 10,
    textAlign: 'center',
    borderWidth: 2,
  },
  wait: { ...type.note, textAlign: 'center' },
})
