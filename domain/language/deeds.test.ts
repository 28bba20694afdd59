import { expect, it } from 'vitest'
import { deedTest, foldWorkName } from './deeds.ts'

it.each([
  ['Оклейка обоями под чистовую покраску', 'оклейка обоями'],
  ['Выравнивание пола под укладку ламината', 'выравнивание пола'],
  ['Штукатурка под плитку или обои', 'штукатурка'],
  ['Штукатурка под обои/покраску, по маякам', 'штукатурка , по маякам'],
  ['Отверстие под 2 новые розетки', 'отверстие'],
  ['Монтаж на готовое основание ламината', 'монтаж ламината'],
  ['Подготовка стен к поклейке обоев', 'подготовка стен'],
  ['Монтаж подвесной полки', 'монтаж подвесной полки'],
])('«%s» does «%s»', (name, deed) => {
  expect(foldWorkName(name).deed.replace(/ +/g, ' ').trim()).toBe(deed)
})

it('looks for what is done first, and for its sort anywhere', () => {
  const isTelevisionCable = deedTest({ match: [['кабел'], ['телевиз']], exclude: ['демонтаж'] })
  const fits = (name: string) => isTelevisionCable(foldWorkName(name))
  expect(fits('Кабель под телевизор')).toBe(true)
  expect(fits('Штроба под кабель телевизора')).toBe(false)
  expect(fits('Демонтаж кабеля телевизора')).toBe(false)
})
