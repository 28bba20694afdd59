// The stand-in for the AI that reads a dictated daily report: it looks for the works by the first
// word of their names and takes the number that follows.

import { DICTATION_FRAGMENT_MAX } from '@crew/domain/dictation/commands'
import {
  checkAiReportDictation,
  type ReportDictationAiItem,
  type ReportDictationParseBody,
  type ReportDictationParseResponse,
} from '@crew/domain/dictation/report/ai'
import { type BrigadeCall, projectFor } from '../http/callers.ts'
import { refuseWithoutAi } from './dictation.ts'
import { MODEL } from './readings.ts'

export function readReportDictation(
  call: BrigadeCall & { body: ReportDictationParseBody },
): ReportDictationParseResponse {
  const { context, body } = call
  projectFor(call, body.projectId)
  refuseWithoutAi(context)

  const items = body.works.flatMap(({ name }, index) => itemOf(body.text, name, index + 1) ?? [])
  const reading = { items, day: null, unknown: [], rejected: [], model: MODEL }
  return { ...reading, ...checkAiReportDictation(body.text, reading, body) }
}

/** "Установка 6" for the work "Установка розеток"; null when the text doesn't name it. */
function itemOf(text: string, workName: string, work: number): ReportDictationAiItem | null {
  const [word = ''] = workName.split(/[^\p{L}\p{N}-]/u, 1)
  const start = word === '' ? -1 : text.toLowerCase().indexOf(word.toLowerCase())
  if (start === -1) return null

  const rest = text.slice(start)
  const number = /\d+(?:[.,]\d+)?/.exec(rest)
  const end = number ? number.index + number[0].length : word.length
  return {
    text: rest.slice(0, Math.min(end, DICTATION_FRAGMENT_MAX)),
    work,
    walls: [],
    whole: false,
    quantity: number ? Number(number[0].replace(',', '.')) : null,
  }
}
