// At start, a photo goes where it belongs whose camera was open when Android ended the app.

import { storageFor } from '@crew/data/app'
import { reportUnexpected } from '@crew/data/errors'
import { saveLeftPhoto } from '@crew/data/mutations/open-camera'
import { useEffect } from 'react'
import { deleteLeftFiles, findLeftPicture } from '../platform/left-files'

/** A later brigade's screens may open while a photo of this run is being saved. */
let isStart = true

/** For the brigade whose data are open. */
export function useLeftPhoto(brigadeId: string | null): void {
  useEffect(() => {
    if (brigadeId === null) return
    const mayDelete = isStart
    isStart = false
    saveLeftPhoto(storageFor(brigadeId), findLeftPicture)
      .then(() => mayDelete && deleteLeftFiles())
      .catch(reportUnexpected)
  }, [brigadeId])
}
