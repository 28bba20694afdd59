// What every secure store must do.

import type { SecureStore } from '../ports.ts'
import { expectSame, type PortCase } from './cases.ts'

const KEY = 'tevlan.case'

export const secureStoreCases: PortCase<SecureStore>[] = [
  {
    name: 'gives null for a key that was never set, and removes it without complaint',
    async run(store) {
      await store.remove(KEY)
      expectSame(await store.get(KEY), null)
    },
  },
  {
    name: 'keeps the latest of two texts, also a long Russian one',
    async run(store) {
      const text = JSON.stringify({ brigades: Array(200).fill('Бригада «Лесная»') })
      await store.set(KEY, 'first')
      await store.set(KEY, text)
      expectSame(await store.get(KEY), text)
      await store.remove(KEY)
      expectSame(await store.get(KEY), null)
    },
  },
]
