// The AI's reading of a dictated report, asked for when the rules left something unread.

import { useAuth } from '@crew/data/react/auth'
import { reportDictationRequest } from '@crew/domain/dictation/report/ai'
import type { ReportDictationContext } from '@crew/domain/dictation/report/estimate'
import type { ReportDictationResult } from '@crew/domain/dictation/report/items'
import type { AiStatus } from '../../dictation/ai-status'
import { useAiReading } from '../../dictation/use-ai-reading'
import { type AiReportReading, needsReportAi, reportAiResult } from './model/dictation-merge'

interface Question {
  active: boolean
  projectId: string
  text: string
  /** The rules' reading of the text. */
  parsed: ReportDictationResult
  ctx: ReportDictationContext
}

export function useReportDictationAi({ active, projectId, text, parsed, ctx }: Question): {
  status: AiStatus<AiReportReading>
  retry: () => void
} {
  const { api, brigade } = useAuth()
  return useAiReading({
    active,
    needed: !!brigade && ctx.works.length > 0 && needsReportAi(parsed),
    text,
    async ask(asked) {
      const { body, lineIds } = reportDictationRequest(projectId, asked, ctx)
      const answer = await api.parseReportDictationAi(brigade?.id ?? '', body)
      return reportAiResult(answer, lineIds)
    },
  })
}
