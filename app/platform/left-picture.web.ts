/** A browser keeps nothing of a picture whose page is gone. */
export function findLeftPicture(): null {
  return null
}
