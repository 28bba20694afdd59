import { parseDictation } from '../domain/dictation/parse.ts'
import type { Case } from './measure.ts'

const SENTENCE = 'на первой стене окно метр сорок на метр пятьдесят подоконник восемьдесят пять'

const ROOM = `кухня потолок два семьдесят первая стена три двадцать вторая четыре пятнадцать третья
  три двадцать четвертая четыре пятнадцать ${SENTENCE} под окном батарея десять секций на третьей
  стене дверь восемьдесят на двести от угла десять двойная розетка 30 от пола метр от угла`

export const cases: Case[] = [
  {
    name: 'read one dictated sentence',
    run: () => parseDictation(SENTENCE),
    goal: 'under 1 ms',
  },
  {
    name: 'read a whole room dictated in one breath',
    run: () => parseDictation(ROOM),
    goal: 'under 1 ms',
  },
]
