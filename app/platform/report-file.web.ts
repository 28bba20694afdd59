// Where unsent error reports wait in a browser.

import type { ReportFile } from '@crew/data/ports'

const KEY = 'error-reports'

export const reportFile: ReportFile = {
  read: () => localStorage.getItem(KEY),
  write(text) {
    if (text === null) localStorage.removeItem(KEY)
    else localStorage.setItem(KEY, text)
  },
}
