import type { DictationCommand } from '@crew/domain/dictation/commands'
import { expect, it } from 'vitest'
import { describeCommand } from './command-texts'

type Said = DictationCommand extends infer One
  ? One extends unknown
    ? Omit<One, 'text'>
    : never
  : never

it.each([
  [{ kind: 'ceiling', mm: 2700 }, 'Потолок — 2,70 м'],
  [{ kind: 'wallLength', wall: 1, mm: 3200 }, 'Стена 1 — 3,20 м'],
  [{ kind: 'wallHeight', wall: 2, mm: 2500 }, 'Высота стены 2 — 2,50 м'],
  [{ kind: 'wallAngle', wall: 4, degrees: 90, wrap: true }, 'Угол между стенами 4 и 1 — 90°'],
  [{ kind: 'wallAngle', wall: 2, degrees: 95.5 }, 'Угол между стенами 2 и 3 — 95.5°'],
  [{ kind: 'diagonal', from: 1, to: 3, mm: 4250 }, 'Диагональ из угла 1 в угол 3 — 4,25 м'],
  [
    {
      kind: 'element',
      type: 'window',
      wall: 1,
      sizes: { offset: 900, width: 1400, height: 1450, elevation: 850 },
    },
    'Окно на стене 1: 1400×1450 мм, от угла 900 мм, подоконник 850 мм',
  ],
  [
    { kind: 'element', type: 'socket', wall: 3, gang: 2, sizes: { offset: 0, elevation: 300 } },
    'Розетка двойная на стене 3: в углу, высота центра 300 мм',
  ],
  [
    { kind: 'element', type: 'window', wall: 2, add: true, sizes: {} },
    'Ещё окно на стене 2 — без размеров',
  ],
  [
    {
      kind: 'element',
      type: 'box',
      wall: 2,
      nth: 2,
      sizes: { width: 400, depth: 300, height: 2000 },
    },
    'Короб № 2 на стене 2: 400×300 мм, высота 2000 мм',
  ],
  [
    {
      kind: 'element',
      type: 'radiator',
      wall: 1,
      radiatorWork: 'replace',
      radiatorKind: 'panel',
      radiatorConnection: 'bottom',
      sizes: { width: 800 },
    },
    'Радиатор на стене 1: ширина 800 мм (замена, панельный, нижнее подключение)',
  ],
] satisfies [Said, string][])('%o', (command, text) => {
  expect(describeCommand({ ...command, text: 'сказано' })).toBe(text)
})
