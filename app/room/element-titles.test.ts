/*
 * Checks the two wordings of an element side by side: the short name and the fuller title. Each
 * row lists the fields, the expected name and the expected title, and one assertion compares both.
 */
import type { WallElement } from '@crew/domain/records/room'
import { describe, expect, it } from 'vitest'
import { elementName, elementTitle } from './element-titles'

describe('names of elements', () => {
  // LED lengths are rounded to whole centimetres before they are written in metres: 1235 mm is
  // 123.5 cm, rounds to 124 and reads 1,24 м, while 995 mm rounds to 100 and reads 1 м.
  it.each<[Partial<WallElement>, string, string]>([
    [{ type: 'window' }, 'Окно', 'Окно'],
    [{ type: 'radiator', radiatorWork: 'replace' }, 'Радиатор', 'Радиатор 800 мм — замена'],
    [{ type: 'riser' }, 'Стояк', 'Стояк'],
    [{ type: 'riser', medium: 'water' }, 'Стояк воды', 'Стояк: вода'],
    [{ type: 'plumbing' }, 'Раковина', 'Сантехника: раковина'],
    [{ type: 'plumbing', fixture: 'toilet' }, 'Унитаз', 'Сантехника: унитаз'],
    [
      { type: 'plumbing', fixture: 'toilet', installation: true },
      'Унитаз на инсталляции',
      'Сантехника: унитаз на инсталляции',
    ],
    [{ type: 'lowvoltage' }, 'Слаботочная точка', 'Слаботочка: прочее'],
    [{ type: 'lowvoltage', lowVoltage: 'tv' }, 'ТВ-розетка', 'Слаботочка: ТВ'],
    [{ type: 'led' }, 'LED-лента', 'LED-лента'],
    [{ type: 'led', width: 995 }, 'LED-лента', 'LED-лента 1 м'],
    [{ type: 'led', width: 1500 }, 'LED-лента', 'LED-лента 1,5 м'],
    [{ type: 'led', width: 1235 }, 'LED-лента', 'LED-лента 1,24 м'],
    [{ type: 'led', width: 1005 }, 'LED-лента', 'LED-лента 1,01 м'],
  ])('%o', (fields, name, title) => {
    // The row is spread last, so its type replaces the window given here.
    const element: WallElement = { id: 'e', wallId: 'w', type: 'window', ...fields }
    expect([elementName(element), elementTitle(element)]).toEqual([name, title])
  })
})
