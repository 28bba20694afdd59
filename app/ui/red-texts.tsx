// The texts that a screen's boxes show in red. They are stored nowhere, so a save button leads to the
// first of them instead, and Back asks before it drops them.

import {
  createContext,
  type Dispatch,
  type RefObject,
  type SetStateAction,
  useContext,
  useLayoutEffect,
  useState,
} from 'react'
import type { TextInput } from 'react-native'
import { useShowWhole } from './scrolled-body'

type Lead = () => void
type Report = Dispatch<SetStateAction<readonly Lead[]>>

export interface RedTexts {
  report: Report
  isAny: boolean
  /** Puts the cursor into the first one; false when there is none. */
  leadThere: () => boolean
}

/** For texts that no button and no question cares for. */
export const NOBODY: Pick<RedTexts, 'report'> = { report: () => {} }

/** Takes the `report` of those who care. */
export const RedTextsProvider = createContext(NOBODY.report)

export function useRedTexts(): RedTexts {
  const [leads, report] = useState<readonly Lead[]>([])
  const [first] = leads
  return {
    report,
    isAny: first !== undefined,
    leadThere() {
      first?.()
      return first !== undefined
    },
  }
}

export function useRedText(isRed: boolean, input: RefObject<TextInput | null>): void {
  const report = useContext(RedTextsProvider)
  const showWhole = useShowWhole()
  useLayoutEffect(() => {
    if (!isRed) return

    const lead = () => {
      input.current?.focus()
      showWhole(input.current)
    }
    report((others) => [...others, lead])
    return () => report((all) => all.filter((other) => other !== lead))
  }, [isRed, input, report, showWhole])
}
