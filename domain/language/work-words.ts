// What price lists call the surfaces, finishes and things of which many works and materials tell.

import { alone, type Stem } from './stems.ts'

/** The word «пол» in its cases, and no longer word: not «полка», not «полотно». */
export const FLOOR_WORD: Stem = 'пол(а|у|ом|ов|ы)?(?![а-я])'

export const CEILING: Stem = 'потол'

export type Surface = 'wall' | 'ceiling' | 'floor'

/** What tells each surface in the name or section of a work. */
export const SURFACE_STEMS: Readonly<Record<Surface, readonly Stem[]>> = {
  wall: ['стен', 'настен'],
  ceiling: [CEILING],
  floor: [FLOOR_WORD, 'напольн'],
}
const { wall, ceiling, floor } = SURFACE_STEMS

/** Works on other surfaces alone; «Грунтовка стен и потолка» is a work on walls, too. */
export const NOT_ON_WALLS = alone([...ceiling, ...floor], wall)
export const NOT_ON_FLOORS = alone(wall, floor)
export const NOT_ON_CEILINGS = alone([...wall, ...floor], ceiling)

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

export const PUTTY_STEMS: readonly Stem[] = ['шпакл', 'шпатл']

/** Putty, primer and sanding: the works before paint and wallpaper. */
export const PREP_STEMS: readonly Stem[] = [...PUTTY_STEMS, 'грунт', 'шлиф']

export const DECOR_PLASTER_STEMS: readonly Stem[] = ['декоратив', 'венецианск', 'короед', 'фактурн']

export const TILE_STEMS: readonly Stem[] = ['плитк', 'плиточ', 'кафел', 'керамогранит', 'мозаик']

export const VINYL_STEMS: readonly Stem[] = ['spc', 'lvt', 'кварц', 'винил']

export const RADIATOR_STEMS: readonly Stem[] = ['радиатор', 'батаре']
