// What a user does on a screen under test, by the names that a screen reader says.

import { fireEvent, screen, within } from '@testing-library/react'

type Name = string | RegExp

export const button = (name: Name) => screen.getByRole('button', { name })

export const press = (name: Name) => void fireEvent.click(button(name))

/** Chooses among options that exclude one another. */
export const pick = (name: Name) => void fireEvent.click(screen.getByRole('radio', { name }))

export const typeInto = (label: string, value: string) =>
  void fireEvent.change(screen.getByLabelText(label), { target: { value } })

/** To the question that the app asks. */
export const answer = (name: string) =>
  void fireEvent.click(within(screen.getByRole('alertdialog')).getByRole('button', { name }))
