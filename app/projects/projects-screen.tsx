// The home screen: the chosen brigade's projects, the way to its other brigades, and signing out.

import type { ProjectRecord } from '@crew/data/db/records'
import { useAuth } from '@crew/data/react/auth'
import { useIsBehind, useProjects } from '@crew/data/react/records'
import { useRouter } from 'expo-router'
import { useDeferredValue } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { SignOut } from '../sign-in/sign-out'
import { Button } from '../ui/button'
import { EmptyState } from '../ui/empty-state'
import { FIRST_ROWS, useFirstRows } from '../ui/first-rows'
import { Icon } from '../ui/icon'
import { Screen } from '../ui/screen'
import { Text } from '../ui/text'
import { colors, radius, space, TOUCH, type } from '../ui/theme'
import { roleLabel } from '../ui/vocabulary/words'
import { StrayReports } from '../work/report/stray-report'
import { OnboardingCard } from './first-steps-card'
import { ProjectRow } from './project-row'
import { ShowSample } from './show-sample'
import { StillToCome } from './still-to-come'

export function ProjectsScreen() {
  const router = useRouter()
  const { brigade } = useAuth()
  // The order is settled before the list is cut into first rows, so samples are also the last to
  // be mounted.
  const projects = sampleLast(useProjects())
  const isBehind = useIsBehind()
  // May hold fewer projects than the full list; the rows below are drawn from it, whereas the
  // empty state and the card above them look at the full list.
  const firstRows = useFirstRows(projects)
  // Starts as false, and turns true in a later, less urgent render once no row is missing. Until
  // then only rows with an index below FIRST_ROWS may count, which keeps the counting for the rest
  // out of the render that first shows them.
  const isWhole = useDeferredValue(firstRows.length === projects.length, false)
  // Undefined when the brigade has no sample; the card then gets no id to work with.
  const sample = projects.find(({ data }) => data.sample)

  // An empty list has two meanings here: while the phone is behind, projects may still arrive, and
  // only otherwise is the brigade told that it has none.
  return (
    <Screen
      title="Объекты"
      subtitle={brigade?.name}
      brand
      right={<SignOut />}
      footer={
        <Button title="Новый объект" icon="plus" onPress={() => router.navigate('/projects/new')} />
      }
    >
      <BrigadeSwitch />
      <StrayReports />
      <OnboardingCard sampleId={sample?.id} brief={projects.length > 0} />
      {projects.length === 0 && (isBehind ? <StillToCome what="Объекты" /> : <NoProjects />)}
      <View style={styles.rows}>
        {firstRows.map((project, index) => (
          <ProjectRow key={project.id} project={project} mayCount={isWhole || index < FIRST_ROWS} />
        ))}
      </View>
    </Screen>
  )
}

/** Sample projects behind all others, each group in its own order. */
function sampleLast<Project extends Pick<ProjectRecord, 'data'>>(
  projects: readonly Project[],
): Project[] {
  // Two passes with filter keep each group's order, which a single swap would not: sample, A, B
  // becomes A, B, sample. A project without the flag counts as an ordinary one.
  return [
    ...projects.filter(({ data }) => !data.sample),
    ...projects.filter(({ data }) => data.sample),
  ]
}

/**
 * Stays in place even for a user with one brigade, since it is also the way to the brigades
 * screen.
 */
function BrigadeSwitch() {
  const router = useRouter()
  const { me, brigade } = useAuth()
  if (!brigade) return null

  // Falls back to 0 while the user's data is not there, which simply hides the number. With 3
  // brigades the note reads the role and «· бригад: 3»; with 1 it is the role alone.
  const count = me?.brigades.length ?? 0
  return (
    <Pressable
      onPress={() => router.navigate('/brigades')}
      accessibilityRole="button"
      accessibilityLabel={`Бригада: ${brigade.name}. Сменить бригаду`}
      style={({ pressed }) => [styles.brigade, pressed && styles.held]}
    >
      <View style={styles.brigadeTexts}>
        <Text numberOfLines={1} style={type.strong}>
          {brigade.name}
        </Text>
        <Text style={type.note}>
          {roleLabel(brigade.role) + (count > 1 ? ` · бригад: ${count}` : '')}
        </Text>
      </View>
      <Text style={[type.label, { color: colors.primary }]}>Бригады</Text>
      <Icon name="chevron" size={18} color={colors.primary} />
    </Pressable>
  )
}

function NoProjects() {
  const { brigade } = useAuth()
  // True just for a master who is limited to certain projects. A master with access to all, a
  // foreman, or no brigade at all gets the general text. The sample is offered by a separate test,
  // to a foreman alone.
  const assigned = brigade?.role === 'master' && !brigade.allProjects
  return (
    <EmptyState
      title="Пока нет объектов"
      text={
        assigned
          ? 'Здесь появятся объекты, на которые вас назначит бригадир. Можно создать и свой объект.'
          : 'Объект — это квартира или дом, где вы делаете замеры. Создайте первый.'
      }
      action={brigade?.role === 'foreman' && <ShowSample />}
    />
  )
}

const styles = StyleSheet.create({
  rows: { gap: space.sm },
  brigade: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    minHeight: TOUCH,
    paddingHorizontal: space.lg,
    paddingVertical: space.sm,
    backgroundColor: colors.primarySoft,
    borderRadius: radius.lg,
  },
  held: { opacity: 0.7 },
  brigadeTexts: { flex: 1 },
})
