// Low-voltage cable and equipment, LED strips and their supplies, and how a brigade's catalog may name
// them; then the materials of the water cabinet.

import { CABINET_MATERIALS } from '../design/cabinet/materials.ts'
import { loose, type MaterialDef, pack } from '../estimate/default-materials.ts'

const OWN_MATERIALS = {
  utp: {
    key: 'utp_cable',
    label: 'Кабель UTP (витая пара)',
    match: [['utp', 'ftp', 'витая', 'витой', 'интернет']],
    exclude: ['патч', 'коннектор'],
    prefer: ['cat5e', 'cat6', '5e'],
    baseUnit: 'м',
    newMaterial: loose('Кабель UTP Cat5e', 'м'),
  },
  coax: {
    key: 'coax_cable',
    label: 'Кабель коаксиальный ТВ',
    match: [['коаксиал', 'rg-6', 'rg6', 'телевизионн']],
    exclude: ['дымоход'],
    baseUnit: 'м',
    newMaterial: loose('Кабель коаксиальный RG-6', 'м'),
  },
  lvBox: {
    key: 'lv_box',
    label: 'Щит слаботочный (мультимедийный)',
    match: [
      ['щит', 'бокс', 'шкаф'],
      ['слаботоч', 'мультимед', 'медиа'],
    ],
    baseUnit: 'шт',
    newMaterial: loose('Щит слаботочный (мультимедийный)', 'шт'),
  },
  tvSplitter: {
    key: 'tv_splitter',
    label: 'ТВ-делитель (сплиттер)',
    match: [['делител', 'сплиттер', 'splitter']],
    baseUnit: 'шт',
    newMaterial: loose('ТВ-делитель (сплиттер)', 'шт'),
  },
  patchPanel: {
    key: 'patch_panel',
    label: 'Патч-панель',
    match: [['патч'], ['панел']],
    baseUnit: 'шт',
    newMaterial: loose('Патч-панель 12 портов', 'шт'),
  },
  lanSwitch: {
    key: 'lan_switch',
    label: 'Коммутатор (свитч)',
    match: [['коммутатор', 'свитч']],
    exclude: ['выключат'],
    prefer: ['poe'],
    baseUnit: 'шт',
    newMaterial: loose('Коммутатор 8 портов PoE', 'шт'),
  },
  ledStrip: {
    key: 'led_strip',
    label: 'LED-лента',
    match: [
      ['led', 'светодиод'],
      ['лент', 'strip'],
    ],
    exclude: ['профил', 'блок', 'контроллер'],
    prefer: ['24'],
    baseUnit: 'м',
    newMaterial: pack('LED-лента 24 В, 5 м', 'катушка', 5, 'м'),
  },
  ledProfile: {
    key: 'led_profile',
    label: 'Профиль для LED-ленты',
    match: [['профил'], ['led', 'светодиод', 'лент', 'алюмин']],
    exclude: ['гкл', 'направляющ', 'потолочн', 'стоечн'],
    baseUnit: 'м',
    newMaterial: pack('Профиль алюминиевый для LED-ленты с рассеивателем, 2 м', 'шт', 2, 'м'),
  },
  ledDriver: {
    key: 'led_driver',
    label: 'Блок питания LED',
    match: [
      ['блок', 'драйвер'],
      ['питан', 'led', 'лент'],
    ],
    exclude: ['компьютер', 'ноутбук'],
    prefer: ['led', 'лент', '24'],
    baseUnit: 'шт',
    newMaterial: loose('Блок питания для LED-ленты 24 В, 100 Вт', 'шт'),
  },
} satisfies Record<string, MaterialDef>

export const TECHPLAN_MATERIALS = { ...OWN_MATERIALS, ...CABINET_MATERIALS }
