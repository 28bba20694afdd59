// At start, a photo goes where it belongs whose camera was open when Android ended the app.

import { storageFor } from '@crew/data/app'
import { reportUnexpected } from '@crew/data/errors'
import { saveLeftPhoto } from '@crew/data/mutations/open-camera'
import { useEffect } from 'react'
import { findLeftPicture } from '../platform/left-picture'

/** For the brigade whose data are open. */
export function useLeftPhoto(brigadeId: string | null): void {
  useEffect(() => {
    if (brigadeId === null) return
    saveLeftPhoto(storageFor(brigadeId), findLeftPicture).catch(reportUnexpected)
  }, [brigadeId])
}
