// At start, a photo goes where it belongs whose camera was open when Android ended the app. One that
// can't be kept is told of: the user believes that they have taken it.

import { storageFor } from '@crew/data/app'
import { reportedMessage, reportUnexpected } from '@crew/data/errors'
import { saveLeftPhoto } from '@crew/data/mutations/open-camera'
import { useEffect } from 'react'
import { deleteLeftFiles, findLeftPicture } from '../platform/left-files'
import { useConfirm } from '../ui/confirm'

/** A later brigade's screens may open while a photo of this run is being saved. */
let isStart = true

/** For the brigade whose data are open. */
export function useLeftPhoto(brigadeId: string | null): void {
  const tell = useConfirm()
  useEffect(() => {
    if (brigadeId === null) return
    const mayDelete = isStart
    isStart = false
    const tellRefusal = (failure: unknown) => {
      const title = 'Последнее фото не сохранилось'
      void tell({ title, message: reportedMessage(failure), confirm: 'Понятно', cancel: '' })
    }
    saveLeftPhoto(storageFor(brigadeId), findLeftPicture)
      .then(() => mayDelete && deleteLeftFiles(), tellRefusal)
      .catch(reportUnexpected)
  }, [brigadeId, tell])
}
