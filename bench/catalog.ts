// A brigade's catalog of 2,000 works and materials, named as crews name them.

import type { CatalogItem } from '../domain/records/catalog.ts'

const WORKS = [
  ...['Грунтовка', 'Штукатурка', 'Шпаклёвка', 'Покраска', 'Шлифовка', 'Укладка плитки'],
  ...['Гидроизоляция', 'Стяжка', 'Наливной пол', 'Укладка ламината', 'Поклейка обоев'],
  ...['Демонтаж плитки', 'Монтаж розеток', 'Прокладка кабеля', 'Штробление', 'Монтаж плинтуса'],
  ...['Установка унитаза', 'Разводка воды', 'Монтаж радиатора', 'Затирка швов'],
]
const MATERIALS = [
  ...['Штукатурка гипсовая', 'Грунтовка глубокая', 'Шпаклёвка финишная', 'Клей плиточный'],
  ...['Затирка', 'Краска', 'Ламинат', 'Кабель ВВГнг', 'Труба ППР', 'Труба канализационная'],
  ...['Автомат', 'Подрозетник', 'Гофра', 'Пескобетон', 'Наливной пол', 'Керамогранит'],
  ...['Обои', 'Плинтус', 'Кран шаровой', 'Фитинг'],
]
const PLACES = [
  ...['стен', 'потолка', 'пола', 'откосов', 'в санузле', 'на кухне', 'под покраску', 'под обои'],
  ...['в два слоя', 'по маякам'],
]
const MAKERS = [
  ...['Knauf', 'Alinex', 'Волма', 'Kreps', 'Ceresit', 'Церезит', 'Старатели', 'Bergauf', 'Основит'],
  ...['Plitonit'],
]
const WORK_UNITS = ['м²', 'кв.м', 'м2', 'м', 'шт', 'точка']
const MATERIAL_UNITS = ['мешок', 'шт', 'м', 'м²', 'кг', 'уп']

export const bigCatalog: CatalogItem[] = Array.from({ length: 2000 }, (_, i) => {
  const isWork = i % 2 === 0
  const at = i >> 1
  const words = isWork ? WORKS : MATERIALS
  const ends = isWork ? PLACES : MAKERS
  const units = isWork ? WORK_UNITS : MATERIAL_UNITS
  const name = [words[at % 20], ends[Math.floor(at / 20) % 10], variant(Math.floor(at / 200))]
  return {
    id: `00000000-0000-4000-8000-${String(i).padStart(12, '0')}`,
    kind: isWork ? 'work' : 'material',
    name: name.join(' ').trim(),
    unit: units[at % 6]!,
    price: 10_000 + i,
    category: isWork ? 'Работы' : 'Материалы',
    defaultFormula: isWork && at % 3 === 0 ? 'wall_area_net' : null,
    stage: null,
    outputPerDay: null,
    outputSource: null,
    outputSamples: null,
    pauseDays: null,
    trade: null,
    packSize: isWork || at % 2 === 0 ? null : 25,
    packUnit: isWork || at % 2 === 0 ? null : 'кг',
    norms: [],
    normsSource: null,
    updatedAt: '2026-10-04T00:00:00Z',
  }
})

function variant(number: number): string {
  return ['', 'под ключ', 'сложная', 'с материалом', 'эконом'][number] ?? ''
}
