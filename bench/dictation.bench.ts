// Spoken Russian is read again with every key while its text is corrected by hand.

import { parseDictation } from '../domain/dictation/parse.ts'
import { parseReportDictation } from '../domain/dictation/report/parse.ts'
import { estimate } from '../domain/dictation/report/test-estimate.ts'
import type { Case } from './measure.ts'

const SENTENCE = 'на первой стене окно метр сорок на метр пятьдесят подоконник восемьдесят пять'

const ROOM = `кухня потолок два семьдесят первая стена три двадцать вторая четыре пятнадцать третья
  три двадцать четвертая четыре пятнадцать ${SENTENCE} под окном батарея десять секций на третьей
  стене дверь восемьдесят на двести от угла десять двойная розетка 30 от пола метр от угла`

const REPORT = 'штукатурка стен на кухне двенадцать квадратов, потом плитка в ванной, полдня'
const DAY = `сегодня на кухне штукатурка стен 12 квадратов шпаклёвка потолка 9 квадратов поставили 5
  розеток в ванной положили плитку на стены 8 квадратов на пол 4 квадрата штукатурка 6 в комнате 2
  поклеили обои 20 квадратов ламинат 15 плинтус 14 метров зал покраска стен 30 квадратов потолок 18
  вынесли мусор 12 мешков пробили штробы 15 метров весь день`
const LARGE_ESTIMATE = {
  ...estimate,
  works: Array.from({ length: 160 }, (_, index) => ({
    ...estimate.works[index % estimate.works.length]!,
    lineId: `line ${index}`,
  })),
}

export const cases: Case[] = [
  {
    name: 'read one dictated sentence',
    run: () => parseDictation(SENTENCE),
    goal: { ms: 1 },
  },
  {
    name: 'read a whole room dictated in one breath',
    run: () => parseDictation(ROOM),
    goal: { ms: 1 },
  },
  {
    name: 'read a report against an estimate of 160 works',
    run: () => parseReportDictation(REPORT, LARGE_ESTIMATE),
    goal: { ms: 1 },
  },
  {
    name: 'read a whole day reported in one breath',
    run: () => parseReportDictation(DAY, LARGE_ESTIMATE),
    goal: { ms: 1 },
  },
]
