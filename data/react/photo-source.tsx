// What to show for a photo: its file on this phone, or the service's copy, fetched when it is needed.

import { useEffect, useState } from 'react'
import { dataLayer, isOnline, subscribeOnline } from '../app.ts'
import { type PhotoSource, photoSource, RETRY_AFTER_MS } from '../storage/remote-photos.ts'
import { useAuth } from './auth.tsx'
import { useDbValue } from './records.tsx'
import { useSubscribed } from './subscribed.tsx'

export function usePhotoSource(photoId: string): PhotoSource {
  const { api, brigade } = useAuth()
  const bundle = dataLayer().stores.active()
  const localUri = useLocalUri(photoId)

  const record = useDbValue((db) => db.get(photoId), undefined)
  const photo = record?.entity === 'photo' ? record : undefined
  const onService = !!photo?.uploaded && !photo.deleted
  const contentType = photo?.data.contentType ?? 'image/jpeg'

  const photos = bundle?.remotePhotos
  const getRemote = () => photos?.get(photoId)
  const remote = useSubscribed(photos?.subscribe, getRemote)

  const brigadeId = brigade?.id
  useEffect(() => {
    if (localUri !== null || !onService || !brigadeId) return
    const ask = () =>
      photos?.request(photoId, () => api.photoContent(brigadeId, photoId), contentType)
    if (remote?.state !== 'failed') return ask()

    // A photo in view comes as soon as there is a network and its last failure has rested.
    const askAgain = () => isOnline() && ask()
    const timer = setTimeout(askAgain, remote.at + RETRY_AFTER_MS - Date.now())
    const unsubscribe = subscribeOnline(askAgain)
    return () => {
      clearTimeout(timer)
      unsubscribe()
    }
  }, [api, brigadeId, photos, photoId, localUri, onService, contentType, remote])

  return photoSource(localUri, onService, remote)
}

/** The file's address on this phone; null when there is none, undefined while it is looked for. */
function useLocalUri(photoId: string): string | null | undefined {
  const files = dataLayer().stores.active()?.files
  const [found, setFound] = useState<{ photoId: string; uri: string | null }>()

  useEffect(() => {
    let isCurrent = true
    const take = (uri: string | null) => {
      if (isCurrent) setFound({ photoId, uri })
    }
    files?.displayUri(photoId).then(take, () => take(null))
    return () => {
      isCurrent = false
    }
  }, [files, photoId])

  return found?.photoId === photoId ? found.uri : undefined
}
