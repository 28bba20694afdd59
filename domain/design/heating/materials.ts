// Radiators with their valves and fixings, and how a brigade's catalog may name them.

import { loose, type MaterialDef } from '../../estimate/default-materials.ts'
import { RADIATOR_STEMS } from '../../language/work-words.ts'

/**
 * The word lists overlap, so the exclusions keep look-alike products apart. Panels refuse «секци»,
 * which a section needs, and the thermostatic valve refuses «головк», which belongs to its head.
 * The pattern in section.exclude looks for a count above one before «секц»: «10 секций» fits \d\d+
 * and «8-секционный» fits [2-9] with the hyphen, so both are refused, while «1 секция» fits
 * neither and stays. A new stem here can make two entries claim one catalog line, so compare it
 * with the neighbouring lists. «satisfies» checks the entries against MaterialDef yet keeps the
 * exact keys, which lets valves.ts take entries by name.
 */
export const HEATING_MATERIALS = {
  section: {
    key: 'radiator_section',
    label: 'Секция радиатора (биметалл или алюминий)',
    match: [['секци'], [...RADIATOR_STEMS, 'биметалл', 'алюмин']],
    // A radiator of 10 sections costs ten of them.
    exclude: ['кронштейн', 'заглуш', 'кран', 'клапан', 'прокладк', '(?:[2-9]|\\d\\d+)[\\s-]*секц'],
    baseUnit: 'шт',
    newMaterial: loose('Секция радиатора биметаллического, межосевое 500', 'шт'),
  },
  panel: {
    key: 'panel_radiator',
    label: 'Радиатор стальной панельный',
    match: [RADIATOR_STEMS, ['панел', 'сталь', 'стальн']],
    exclude: ['кронштейн', 'кран', 'клапан', 'секци', 'узел', 'комплект'],
    baseUnit: 'шт',
    newMaterial: loose('Радиатор стальной панельный, тип 22, 500 × 1000', 'шт'),
  },
  bracket: {
    key: 'radiator_bracket',
    label: 'Кронштейн радиатора',
    match: [['кронштейн'], RADIATOR_STEMS],
    baseUnit: 'шт',
    newMaterial: loose('Кронштейн для радиатора', 'шт'),
  },
  kit: {
    key: 'radiator_kit',
    label: 'Монтажный комплект радиатора (заглушки, кран Маевского)',
    match: [
      ['комплект', 'набор', 'заглуш'],
      [...RADIATOR_STEMS, 'маевск'],
    ],
    exclude: ['кронштейн', 'узел'],
    baseUnit: 'шт',
    newMaterial: loose('Монтажный комплект для радиатора ½″ (заглушки, кран Маевского)', 'шт'),
  },
  ballValve: {
    key: 'radiator_ball_valve',
    label: 'Кран шаровой радиаторный ½″',
    match: [['кран'], ['радиатор']],
    exclude: ['маевск', 'термо', 'комплект'],
    baseUnit: 'шт',
    newMaterial: loose('Кран шаровой радиаторный ½″', 'шт'),
  },
  thermoValve: {
    key: 'thermostatic_valve',
    label: 'Клапан термостатический ½″',
    match: [
      ['клапан', 'вентил', 'кран'],
      ['термостат', 'терморегулир'],
    ],
    exclude: ['головк', 'узел'],
    baseUnit: 'шт',
    newMaterial: loose('Клапан термостатический радиаторный ½″', 'шт'),
  },
  thermoHead: {
    key: 'thermostatic_head',
    label: 'Термоголовка',
    match: [
      ['термоголовк', 'термостатическ[а-я]* головк', 'головк[а-я]* термостат', 'термоэлемент'],
    ],
    baseUnit: 'шт',
    newMaterial: loose('Термоголовка для радиатора', 'шт'),
  },
  returnValve: {
    key: 'return_valve',
    label: 'Клапан запорно-регулирующий ½″ (обратка)',
    match: [
      ['клапан', 'вентил', 'кран'],
      ['запорно', 'настроечн', 'обратк', 'регулирующ'],
    ],
    exclude: ['термостат', 'узел'],
    baseUnit: 'шт',
    newMaterial: loose('Клапан запорно-регулирующий радиаторный ½″', 'шт'),
  },
  bottomUnit: {
    key: 'bottom_connection_unit',
    label: 'Узел нижнего подключения',
    match: [['узел'], ['нижн']],
    baseUnit: 'шт',
    newMaterial: loose('Узел нижнего подключения радиатора ½″ × ¾″', 'шт'),
  },
} satisfies Record<string, MaterialDef>
