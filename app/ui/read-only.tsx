// One flag carried down the tree: the screen of an archived project turns it on, and buttons,
// fields and choices inside lock themselves. The nearest scope counts; outside of all it is off.

import { createContext, type ReactNode, useContext } from 'react'

const ReadOnly = createContext(false)

interface Props {
  value: boolean
  children: ReactNode
}

export function ReadOnlyProvider({ value, children }: Props) {
  return <ReadOnly value={value}>{children}</ReadOnly>
}

export function useReadOnly(): boolean {
  return useContext(ReadOnly)
}
