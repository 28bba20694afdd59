// What a dictated text will add to the report, for the user to check, choose and tick.

import type {
  ReportDictationItem,
  ReportDictationProblem,
} from '@crew/domain/dictation/report/items'
import type { Ref } from 'react'
import { StyleSheet, View } from 'react-native'
import { AI_TEXTS, type AiStatus } from '../../dictation/ai-status'
import {
  AiLineCheck,
  AiStatusLine,
  ChoiceOption,
  ConflictChoice,
  describeProblem,
  Line,
  NotUnderstood,
  PreviewGroup,
  Replaced,
  Troubles,
} from '../../dictation/preview-lines'
import type { Ticks } from '../../dictation/use-ticks'
import { Text } from '../../ui/text'
import { colors, space, type } from '../../ui/theme'
import {
  AI_DAY_ID,
  chosenItems,
  describeDay,
  type MergedReportDictation,
  type RuleLine,
  type WorkChoices,
} from './model/dictation-merge'

interface Props extends Ticks {
  merged: MergedReportDictation
  status: AiStatus<unknown>
  onRetry: () => void
  /** Null for a work that is no longer listed. */
  describe: (item: ReportDictationItem) => string | null
  /** Amounts of the form that would go. */
  replaced: readonly string[]
  choices: WorkChoices
  /** A null line takes the choice back. */
  onChoose: (problem: string, lineId: string | null) => void
  troublesRef: Ref<View>
}

export function Preview(props: Props) {
  const {
    merged,
    status,
    onRetry,
    describe,
    replaced,
    choices,
    onChoose,
    troublesRef,
    ticked,
    tick,
  } = props
  const { rules, ai, day, aiDay, problems, unknown, rejected } = merged
  const aiAdded = ai.length > 0 || aiDay !== null || rules.some(({ aiDiffers }) => aiDiffers)
  const isEmpty = rules.length === 0 && !day

  return (
    <>
      {!isEmpty && (
        <PreviewGroup title="Понял:">
          {day && <Line icon="check" color={colors.success} text={describeDay(day)} />}
          {rules.map((line) => (
            <RuleReading
              key={line.id}
              line={line}
              describe={describe}
              ticked={ticked}
              tick={tick}
            />
          ))}
        </PreviewGroup>
      )}
      {isEmpty && ai.length === 0 && !aiDay && (
        <Text style={type.soft}>
          Пока ничего не понял. Пример: «штукатурили спальню, стены 2 и 3».
        </Text>
      )}
      <AiStatusLine
        status={status}
        nothing={status.kind === 'done' && !aiAdded}
        onRetry={onRetry}
      />
      {(ai.length > 0 || aiDay) && (
        <PreviewGroup title="ИИ понял ещё:" color={colors.primary}>
          {aiDay && (
            <AiLineCheck
              text={describeDay(aiDay)}
              on={ticked.has(AI_DAY_ID)}
              onToggle={() => tick(AI_DAY_ID)}
            />
          )}
          {ai.map(({ id, item }) => {
            const text = describe(item)
            return (
              text && (
                <AiLineCheck key={id} text={text} on={ticked.has(id)} onToggle={() => tick(id)} />
              )
            )
          })}
          <Text style={type.note}>{AI_TEXTS.pick}</Text>
        </PreviewGroup>
      )}
      <Replaced texts={replaced} />
      <Troubles merged={merged} ref={troublesRef}>
        {problems.length > 0 && (
          <PreviewGroup title="Уточните:" color={colors.warning}>
            {problems.map((problem, i) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the same piece may be said twice
              <View key={i} style={styles.problem}>
                <Line icon="alert" color={colors.warning} text={describeProblem(problem)} />
                {problem.options && (
                  <WorkChoice
                    problem={problem}
                    choices={choices}
                    onChoose={onChoose}
                    describe={describe}
                  />
                )}
              </View>
            ))}
          </PreviewGroup>
        )}
        <NotUnderstood
          unknown={unknown}
          rejected={rejected}
          advice="Скажите иначе или поправьте текст — это в отчёт не попадёт. Работу не из сметы добавьте «Другой работой»."
        />
      </Troubles>
    </>
  )
}

function RuleReading({
  line: { id, item, aiDiffers },
  describe,
  ticked,
  tick,
}: Pick<Props, 'describe' | keyof Ticks> & { line: RuleLine }) {
  const text = describe(item)
  if (!text) return null

  const aiText = aiDiffers && describe(aiDiffers)
  if (!aiText) return <Line icon="check" color={colors.success} text={text} />
  return (
    <ConflictChoice
      rules={text}
      ai={aiText}
      useAi={ticked.has(id)}
      onChoose={(useAi) => tick(id, useAi)}
    />
  )
}

/** Which of several works a fragment means. */
function WorkChoice({
  problem,
  choices,
  onChoose,
  describe,
}: Pick<Props, 'choices' | 'onChoose' | 'describe'> & { problem: ReportDictationProblem }) {
  const { text, options = [] } = problem
  const chosen = choices.get(text)
  const [item] = chosenItems([problem], choices)
  const preview = item && describe(item)

  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={`Какая работа: «${text}»`}
      style={styles.choice}
    >
      {options.map(({ lineId, label }) => (
        <ChoiceOption
          key={lineId}
          text={label}
          on={chosen === lineId}
          onPress={() => onChoose(text, chosen === lineId ? null : lineId)}
        />
      ))}
      {preview ? (
        <Line icon="check" color={colors.success} text={preview} />
      ) : (
        <Text style={type.note}>Выберите работу — она добавится в отчёт.</Text>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  problem: { gap: space.xs },
  choice: { gap: space.xs, paddingLeft: space.lg },
})
