// Where unsent error reports wait on the phone.

import type { ReportFile } from '@crew/data/ports'
import { File, Paths } from 'expo-file-system'

const file = () => new File(Paths.document, 'error-reports.json')

export const reportFile: ReportFile = {
  read: () => (file().exists ? file().textSync() : null),
  write(text) {
    if (text !== null) file().write(text)
    else if (file().exists) file().delete()
  },
}
