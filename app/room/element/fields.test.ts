import type { ElementType } from '@crew/domain/records/room'
import { expect, it } from 'vitest'
import { elementFields } from './fields'

it('asks each kind of element for its own sizes', () => {
  const asked = (type: ElementType) =>
    elementFields(type).map(({ label, required }) => (required ? `${label}!` : label))

  expect(asked('window')).toEqual(['От левого угла!', 'Ширина!', 'Высота!', 'Высота подоконника!'])
  expect(asked('radiator')).toEqual(['От левого угла!', 'Ширина', 'Высота прибора', 'От пола'])
  expect(asked('riser')).toEqual(['От левого угла!', 'Диаметр'])
  expect(asked('box')).toEqual(['От левого угла!', 'Ширина!', 'Глубина (насколько выступает)!'])
  expect(asked('socket')).toEqual(['От угла до центра!', 'Высота центра от пола'])
  expect(asked('plumbing')).toEqual(['От угла до центра!', 'Высота выводов'])
  expect(asked('led')).toEqual(['От левого угла до начала!', 'Длина!', 'Высота от пола'])
})
