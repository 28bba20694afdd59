// A browser keeps nothing of a picture or a recording whose page is gone.

export function findLeftPicture(): null {
  return null
}

export function deleteLeftFiles(): void {}
