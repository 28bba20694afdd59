import type { WallElement } from '@crew/domain/records/room'
import { describe, expect, it } from 'vitest'
import { elementRowSubtitle, wallRowSubtitle } from './row-text'

it.each([
  [
    { type: 'window', offset: 900, width: 1400, height: 1450, elevation: 850 },
    'от угла 900 · ширина 1400 · высота 1450 · подоконник 850',
  ],
  [{ type: 'socket', gang: 2, offset: 300 }, 'двойная · от угла до центра 300 мм'],
  [{ type: 'switch', switchKind: 'two_way' }, 'проходной · размеров пока нет'],
  [{ type: 'led', elevation: 2400, offset: 0 }, 'от угла 0 · от пола 2400'],
  [{ type: 'door' }, 'размеров пока нет'],
] satisfies [Partial<WallElement>, string][])('the row of %o', (element, text) => {
  expect(elementRowSubtitle({ id: 'e', wallId: 'a', ...element } as WallElement)).toBe(text)
})

describe('the short size line of a wall element', () => {
  it.each([
    [{ type: 'socket', offset: 300, width: 80, elevation: 250 }, 'от угла 300 мм · высота 250 мм'],
    [
      { type: 'window', offset: 900, width: 1400, elevation: 850 },
      'от угла 900 · ширина 1400 · подоконник 850',
    ],
    [{ type: 'led', width: 1500, elevation: 2400 }, 'длина 1500 · от пола 2400'],
    [{ type: 'door' }, 'размеров пока нет'],
  ] as const)('%o', (element, text) => {
    expect(wallRowSubtitle({ id: 'e', wallId: 'a', ...element })).toBe(text)
  })
})
