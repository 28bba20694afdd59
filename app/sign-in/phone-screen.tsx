// Signing in begins with a phone number; the service sends it a one-time code.

import { ApiRequestError, reportedMessage } from '@crew/data/errors'
import { useAuth } from '@crew/data/react/auth'
import { type OtpDelivery, otpDelivery } from '@crew/domain/contract/code-delivery'
import { useLocalSearchParams, useRouter } from 'expo-router'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { LogoLockup } from '../ui/brand'
import { Button } from '../ui/button'
import { Field } from '../ui/field'
import { Text } from '../ui/text'
import { colors, space, type } from '../ui/theme'
import { titleStyle } from '../ui/title-style'
import { formatPhone } from '../ui/vocabulary/phone'
import { codeScreenParams } from './delivery'
import { SignInCard, SignInFrame } from './sign-in-frame'

const SHORTEST_NUMBER = 10

export function LoginScreen() {
  const router = useRouter()
  const { requestOtp } = useAuth()
  const params = useLocalSearchParams<{ phone?: string }>()
  const [phone, setPhone] = useState(() => formatPhone(params.phone ?? ''))
  const [error, setError] = useState<string | null>(null)
  const [busy, setBusy] = useState(false)
  const [typing, setTyping] = useState(false)

  function openCodeScreen(to: string, retryAfter: number, delivery: OtpDelivery | undefined) {
    router.navigate({ pathname: '/login/code', params: codeScreenParams(to, retryAfter, delivery) })
  }

  async function submit() {
    if (busy) return
    if (phone.replace(/\D/g, '').length < SHORTEST_NUMBER) {
      setError('Введите номер полностью, с кодом страны: +996 … или +7 …')
      return
    }

    setBusy(true)
    setError(null)
    try {
      const answer = await requestOtp(phone.trim())
      openCodeScreen(answer.phone, answer.retryAfter, otpDelivery(answer))
    } catch (failure) {
      // A code sent a short while ago still holds: on to typing it in.
      if (failure instanceof ApiRequestError && failure.code === 'too_soon' && failure.phone) {
        openCodeScreen(failure.phone, failure.retryAfter ?? 60, failure.delivery)
      } else {
        setError(reportedMessage(failure))
      }
    } finally {
      setBusy(false)
    }
  }

  return (
    <SignInFrame>
      <View style={styles.brand}>
        <LogoLockup size={56} />
        <Text style={styles.tagline}>
          Замеры, фото и голос на объекте — план, развёртки и смета.
        </Text>
      </View>
      <SignInCard typed={typing ? phone : undefined}>
        <Text
          accessibilityRole="header"
          aria-level={1}
          style={[titleStyle(28, 'Вход'), { color: colors.text }]}
        >
          Вход
        </Text>
        <Field
          label="Номер телефона"
          value={phone}
          onChangeText={(text) => {
            setPhone(text)
            setError(null)
          }}
          onFocus={() => setTyping(true)}
          onBlur={() => setTyping(false)}
          onSubmitEditing={submit}
          error={error}
          placeholder="+996 … или +7 …"
          hint="Пришлём код для входа. Пароль не нужен."
          inputMode="tel"
          autoComplete="tel"
          returnKeyType="next"
          submitBehavior="submit"
          mono
        />
        <Button title="Получить код" onPress={submit} loading={busy} />
      </SignInCard>
    </SignInFrame>
  )
}

const styles = StyleSheet.create({
  brand: { alignItems: 'center', gap: space.sm },
  tagline: { ...type.soft, textAlign: 'center', maxWidth: 320 },
})
