// What every file of unsent error reports must do.

import type { ReportFile } from '../ports.ts'
import { expectSame, type PortCase } from './cases.ts'

export const reportFileCases: PortCase<ReportFile>[] = [
  {
    name: 'gives back what was written last, at once, and nothing after null',
    async run(file) {
      file.write(null)
      expectSame(file.read(), null)
      file.write('[1]')
      file.write('["Ошибка"]')
      expectSame(file.read(), '["Ошибка"]')
      file.write(null)
      file.write(null)
      expectSame(file.read(), null)
    },
  },
]
