// What a form holds: the answers that were changed in it, on top of the newest record. All others follow
// the record while the form is open, so that saving takes back nothing that came meanwhile.

import { useState } from 'react'

interface Form<Answers> {
  /** As they would be saved now. */
  answers: Answers
  changes: Partial<Answers>
  change: (part: Partial<Answers>) => void
}

/** The changes with a further part. An answer that is put back as it is stored is none. */
export function withChange<Answers extends object>(
  changes: Partial<Answers>,
  part: Partial<Answers>,
  stored: Answers,
): Partial<Answers> {
  const all = { ...changes, ...part }
  for (const key in part) if (all[key] === stored[key]) delete all[key]
  return all
}

export function useAnswers<Answers extends object>(stored: Answers): Form<Answers> {
  const [changes, setChanges] = useState<Partial<Answers>>({})
  return {
    answers: { ...stored, ...changes },
    changes,
    change: (part) => setChanges((latest) => withChange(latest, part, stored)),
  }
}

/** The record, and once it is gone its last state: the form then makes a new one of its answers. */
export function useLastKnown<Known>(record: Known | undefined): Known | undefined {
  const [known, setKnown] = useState(record)
  if (record !== undefined && record !== known) setKnown(record)
  return record ?? known
}
