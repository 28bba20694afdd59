// Stems by which finishing operations find their work in a brigade's catalog.

import { alone, type Stem } from '../../language/stems.ts'

/** The word «пол» in its cases, and no longer word: not «полка», not «полотно». */
export const FLOOR_WORD: Stem = 'пол(а|у|ом|ов|ы)?(?![а-я])'

/** Works on other surfaces alone; «Грунтовка стен и потолка» is a work on walls, too. */
export const NOT_ON_WALLS = alone(['потол', FLOOR_WORD, 'напольн'], ['стен', 'настен'])
export const NOT_ON_FLOORS = alone(['стен', 'настен'], [FLOOR_WORD, 'напольн'])
export const NOT_ON_CEILINGS = alone(['стен', 'настен', FLOOR_WORD, 'напольн'], ['потол'])

export const PAINT_STEMS: readonly Stem[] = [
  ...[
    'покраск',
    'окраск',
    'окрашив',
    'крашен',
    'красить',
    'краск[аи](?![а-я])',
    'эмульси',
    'водоэмульс',
  ],
]

/** «Покраска плинтуса» puts nothing up; «Обои под покраску» are put up all the same. */
export const PAINTING: Stem = `(?<!под .*)(?:${PAINT_STEMS.join('|')})`

/** Putty, primer and sanding: the works before paint and wallpaper. */
export const PREP_STEMS: readonly Stem[] = ['шпа[кт]л', 'грунт', 'шлиф']
