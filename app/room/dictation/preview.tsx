// What a dictated text will change in the room, for the user to check, choose and tick.

import { dictationWallCount } from '@crew/domain/dictation/apply'
import type { DictationCommand } from '@crew/domain/dictation/commands'
import type { Room } from '@crew/domain/records/room'
import type { Ref } from 'react'
import { StyleSheet, View } from 'react-native'
import { AI_TEXTS, type AiStatus } from '../../dictation/ai-status'
import {
  AiLineCheck,
  AiStatusLine,
  ConflictChoice,
  describeProblem,
  hasTroubles,
  Line,
  Lines,
  NotUnderstood,
  PreviewGroup,
} from '../../dictation/preview-lines'
import type { Ticks } from '../../dictation/use-ticks'
import { Text } from '../../ui/text'
import { colors, space, type } from '../../ui/theme'
import { describeCommand } from './command-texts'
import { aiAdds, type MergedDictation } from './merge'

interface Props extends Ticks {
  merged: MergedDictation
  room: Room
  toApply: readonly DictationCommand[]
  /** What stands in the room now and is about to go. */
  replaced: readonly string[]
  status: AiStatus<unknown>
  onRetry: () => void
  /** An older text, whose rule reading is in the room already. */
  rereading: boolean
  /** For what the user must not miss: what goes, and what was not understood. */
  troublesRef: Ref<View>
}

export function Preview({
  merged,
  room,
  toApply,
  replaced,
  status,
  onRetry,
  rereading,
  troublesRef,
  ticked,
  tick,
}: Props) {
  const { rules, ai, problems, unknown, rejected } = merged
  const walls = dictationWallCount(room, toApply)
  const ruleColor = rereading ? colors.muted : colors.success

  return (
    <>
      {rules.length > 0 && (
        <PreviewGroup title={rereading ? 'Уже записано:' : 'Понял:'} color={ruleColor}>
          {rules.map(({ id, command, aiDiffers }) =>
            aiDiffers ? (
              <ConflictChoice
                key={id}
                rules={describeCommand(command)}
                ai={describeCommand(aiDiffers)}
                useAi={ticked.has(id)}
                onChoose={(useAi) => tick(id, useAi)}
              />
            ) : (
              <Line key={id} icon="check" color={ruleColor} text={describeCommand(command)} />
            ),
          )}
        </PreviewGroup>
      )}
      {rules.length === 0 && ai.length === 0 && (
        <Text style={type.soft}>Пока ничего не понял. Пример: «стена 1 3,20».</Text>
      )}
      <AiStatusLine
        status={status}
        nothing={status.kind === 'done' && !aiAdds(merged)}
        onRetry={onRetry}
      />
      {ai.length > 0 && (
        <PreviewGroup title="ИИ понял ещё:" color={colors.primary}>
          {ai.map(({ id, command }) => (
            <AiLineCheck
              key={id}
              text={describeCommand(command)}
              on={ticked.has(id)}
              onToggle={() => tick(id)}
            />
          ))}
          <Text style={type.note}>{AI_TEXTS.pick}</Text>
        </PreviewGroup>
      )}
      {walls > room.walls.length && (
        <Text style={[type.strong, { color: colors.warning }]}>
          {`Стен станет ${walls} (сейчас ${room.walls.length}).`}
        </Text>
      )}
      {(replaced.length > 0 || hasTroubles(merged)) && (
        <View ref={troublesRef} style={styles.troubles}>
          {replaced.length > 0 && (
            <PreviewGroup title="Заменит записанное раньше:" color={colors.warning}>
              <Lines icon="alert" color={colors.warning} texts={replaced} />
              {!rereading && (
                <Text style={type.note}>Чтобы прежнее осталось, уберите новое из текста.</Text>
              )}
            </PreviewGroup>
          )}
          {problems.length > 0 && (
            <PreviewGroup title="Уточните:" color={colors.warning}>
              <Lines icon="alert" color={colors.warning} texts={problems.map(describeProblem)} />
            </PreviewGroup>
          )}
          <NotUnderstood
            unknown={unknown}
            rejected={rejected}
            advice="Скажите иначе или поправьте текст — это не запишется."
          />
        </View>
      )}
    </>
  )
}

const styles = StyleSheet.create({
  troubles: { gap: space.lg },
})
