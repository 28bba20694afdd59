// The checklist at the top of the projects list: steps to press, and steps done on the site.

import { isOnline, subscribeOnline } from '@crew/data/app'
import type { LocalDb } from '@crew/data/db/local-db'
import { useAuth } from '@crew/data/react/auth'
import { useDb, useStoreVersion } from '@crew/data/react/records'
import { useFocusEffect, useRouter } from 'expo-router'
import { useCallback, useMemo, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Button } from '../ui/button'
import { Card } from '../ui/card'
import { Icon } from '../ui/icon'
import { Text } from '../ui/text'
import { TextLink } from '../ui/text-link'
import { colors, family, radius, space, type } from '../ui/theme'
import {
  dismissedOnPhone,
  dismissOnboarding,
  type FirstStep,
  type OnboardingClient,
  onboardingCardFromDb,
  readOnboarding,
  refreshOnboarding,
} from './first-steps'

interface Props {
  /** The list's sample project. */
  sampleId: string | undefined
  /** Projects stand below: the card shows only what comes next, and the rest when asked. */
  brief: boolean
}

/** Masters have no checklist. */
export function OnboardingCard(props: Props) {
  const db = useDb()
  const { brigade } = useAuth()
  // The card is a component of its own because hooks can't follow an early return: its hooks may
  // rely on a database and a foreman's brigade.
  if (!db || brigade?.role !== 'foreman') return null
  return <ForemanCard {...props} db={db} brigadeId={brigade.id} />
}

interface ForemanProps extends Props {
  db: LocalDb
  brigadeId: string
}

/**
 * Draws the checklist from the database and, while its screen is in focus, asks the service how
 * the steps on the site stand. An answer isn't handed to the card directly: `refreshOnboarding`
 * writes it to the database, and the next render reads it from there.
 */
function ForemanCard({ db, brigadeId, sampleId, brief }: ForemanProps) {
  const router = useRouter()
  const [opened, setOpened] = useState(false)
  const { api } = useAuth()
  // The result isn't used. The call is here so that a change of the stored records draws the card
  // again.
  useStoreVersion()

  const hidden = dismissedOnPhone(db)
  const card = hidden ? null : onboardingCardFromDb(db, { isForeman: true })
  // A card hidden on this phone still asks until the stored answer says that the service knows of
  // it, because `refreshOnboarding` is what repeats an unheard dismissal. A card that isn't hidden
  // asks only while it is visible, so the requests end once the required steps are done.
  const asksService = hidden ? !readOnboarding(db)?.dismissed : card?.visible === true

  // The effect below depends on this object. Made anew in each render, it would start the effect,
  // and so a request, each time.
  const client = useMemo<OnboardingClient>(
    () => ({
      get: () => api.onboarding(brigadeId),
      dismiss: () => api.dismissOnboarding(brigadeId),
    }),
    [api, brigadeId],
  )
  // Asks on every return to the screen, since steps may have been done on the site meanwhile. The
  // function that `subscribeOnline` gives back ends the subscription when the screen loses focus.
  useFocusEffect(
    useCallback(() => {
      if (!asksService) return

      const refresh = () => void refreshOnboarding(db, client)
      refresh()
      return subscribeOnline(() => {
        // Going offline is no reason to ask; coming back is.
        if (isOnline()) refresh()
      })
    }, [asksService, client, db]),
  )

  // This return has to stay below the hooks, which must run in every render.
  if (!card?.visible) return null

  const { steps, done, total, projectId } = card
  // Numbered before the steps are split, so that each keeps its place in the whole list: the steps
  // on the site go on from 4 after the three of the phone.
  const numbered = steps.map((step, i) => ({ step, number: i + 1 }))
  const onPhone = numbered.filter(({ step }) => !step.onSite)
  const next = onPhone.find(({ step }) => !step.done)
  const isWhole = !brief || opened
  // In brief form only the first undone step of the phone is shown. With steps 1 and 2 done that
  // is step 3, still numbered 3. When all three are done the list is empty, and the steps on the
  // site are shown in its place.
  const shown = isWhole ? onPhone : next ? [next] : []

  // Without a project of the foreman's own there is nothing to measure or photograph, so each step
  // leads to creating one first. `projectId` is never the sample.
  function open({ id }: FirstStep) {
    if (id === 'project' || !projectId) router.navigate('/projects/new')
    else router.navigate({ pathname: '/projects/[projectId]', params: { projectId } })
  }

  // The ruler counts and doesn't map: it has one tick for each required step and fills the first
  // `done` of them. With steps 1 and 4 done, ticks 1 and 2 are filled. It is hidden from screen
  // readers, which get the same count from the header.
  return (
    <Card>
      <View style={styles.head}>
        <Text accessibilityRole="header" aria-level={2} style={[type.strong, styles.fill]}>
          {'Первая смета — '}
          <Text style={styles.count}>{`${done}\u00a0из\u00a0${total}`}</Text>
        </Text>
        <Button
          title="Скрыть"
          variant="ghost"
          compact
          onPress={() => void dismissOnboarding(db, client)}
        />
      </View>
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.ruler}>
        {numbered.slice(0, total).map(({ number }) => (
          <View key={number} style={[styles.tick, number <= done && styles.doneTick]} />
        ))}
      </View>
      <View>
        {shown.map(({ step, number }) => (
          <PhoneStep key={step.id} step={step} number={number} onPress={() => open(step)} />
        ))}
      </View>
      {(isWhole || !next) && <SiteSteps steps={numbered.filter(({ step }) => step.onSite)} />}
      {sampleId && (isWhole || !projectId) && <SampleLink sampleId={sampleId} />}
      {brief && (
        <TextLink
          title={opened ? 'Свернуть' : 'Все шаги'}
          expanded={opened}
          onPress={() => setOpened(!opened)}
          style={styles.all}
        />
      )}
    </Card>
  )
}

/**
 * These steps can't be pressed, as they are done on the web site. `accessible` joins the mark and
 * the short name into one element, for which a screen reader says the full text instead.
 */
function SiteSteps({ steps }: { steps: StepProps[] }) {
  return (
    <>
      <View style={styles.siteHead}>
        <Text style={styles.siteLabel}>на сайте</Text>
        <View style={styles.rule} />
      </View>
      <View role="list" style={styles.siteSteps}>
        {steps.map(({ step, number }) => (
          <View
            key={step.id}
            accessible
            accessibilityLabel={spoken(step)}
            role="listitem"
            style={styles.siteStep}
          >
            <Mark step={step} number={number} small />
            <Text style={[type.note, step.done && styles.doneText]}>{step.short}</Text>
          </View>
        ))}
      </View>
    </>
  )
}

/**
 * Stands in the short card only until the foreman has a project of their own, and in the whole
 * card as long as there is a sample.
 */
function SampleLink({ sampleId }: { sampleId: string }) {
  const router = useRouter()
  return (
    <Pressable
      accessibilityRole="link"
      onPress={() =>
        router.navigate({ pathname: '/projects/[projectId]', params: { projectId: sampleId } })
      }
      style={({ pressed }) => [styles.sample, pressed && styles.held]}
    >
      <Text style={[type.strong, { color: colors.primary }]}>Посмотреть пример</Text>
      <Icon name="chevron" size={18} color={colors.primary} />
    </Pressable>
  )
}

/**
 * `number` counts from 1 in the whole list, not in the part that is shown.
 */
interface StepProps {
  step: FirstStep
  number: number
}

/**
 * A done step stays in the list but can't be pressed, and loses its arrow.
 */
function PhoneStep({ step, number, onPress }: StepProps & { onPress: () => void }) {
  return (
    <Pressable
      onPress={onPress}
      disabled={step.done}
      accessibilityRole="button"
      accessibilityLabel={spoken(step)}
      accessibilityState={{ disabled: step.done }}
      style={({ pressed }) => [styles.step, pressed && styles.held]}
    >
      <Mark step={step} number={number} />
      <Text style={[styles.stepText, step.done && styles.doneText]}>{step.text}</Text>
      {!step.done && <Icon name="chevron" size={18} color={colors.primary} />}
    </Pressable>
  )
}

/**
 * Later styles win, so their order matters: `doneMark` comes last to turn the dashed border of an
 * optional step solid once it is done.
 */
function Mark({ step, number, small = false }: StepProps & { small?: boolean }) {
  return (
    <View
      style={[
        styles.mark,
        small && styles.smallMark,
        step.optional && styles.optionalMark,
        step.done && styles.doneMark,
      ]}
    >
      {step.done ? (
        <Icon name="check" size={small ? 13 : 17} color={colors.success} strokeWidth={2.5} />
      ) : (
        <Text style={[styles.number, small && styles.smallNumber]}>{number}</Text>
      )}
    </View>
  )
}

/**
 * Puts into words what the check mark and the heading of the row show only to the eye: a done
 * draft is read as «Соберите черновик сметы, сделано, на сайте».
 */
function spoken({ text, done, onSite }: FirstStep): string {
  return text + (done ? ', сделано' : '') + (onSite ? ', на сайте' : '')
}

/**
 * Rows and marks have a least height and no fixed one, so they grow when a text wraps or the
 * phone's font is large.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  fill: { flex: 1 },
  count: { fontFamily: family.mono, color: colors.primary },
  ruler: { flexDirection: 'row', gap: space.xs },
  tick: { flex: 1, height: 5, backgroundColor: colors.border, borderRadius: 1 },
  doneTick: { backgroundColor: colors.primary },
  step: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    minHeight: 48,
    paddingVertical: space.xs,
    borderRadius: radius.md,
  },
  held: { backgroundColor: colors.primarySoft },
  stepText: { flex: 1, fontSize: 16, lineHeight: 21, color: colors.text },
  doneText: { color: colors.muted },
  mark: {
    minWidth: 30,
    minHeight: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: colors.primary,
    borderRadius: radius.md,
  },
  smallMark: { minWidth: 22, minHeight: 22, borderWidth: 1 },
  optionalMark: { borderStyle: 'dashed' },
  doneMark: {
    borderStyle: 'solid',
    borderColor: colors.successLine,
    backgroundColor: colors.successSoft,
  },
  number: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: colors.primary },
  smallNumber: { fontSize: 12, lineHeight: 16 },
  siteHead: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  siteLabel: {
    fontSize: 12,
    lineHeight: 16,
    letterSpacing: 0.5,
    fontWeight: '600',
    textTransform: 'uppercase',
    color: colors.muted,
  },
  rule: { flex: 1, height: 1, backgroundColor: colors.border },
  siteSteps: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.lg, rowGap: space.sm },
  siteStep: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  all: { alignSelf: 'flex-start', marginVertical: -space.sm, paddingHorizontal: 0 },
  sample: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    minHeight: 48,
    borderRadius: radius.md,
  },
})
