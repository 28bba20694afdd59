import { expect, it } from 'vitest'
import { withChange } from './use-answers'

it('a form remembers only the answers that differ from the record', () => {
  interface Answers {
    name: string
    offset: number | undefined
  }
  const stored: Answers = { name: 'Кухня', offset: undefined }
  const changed = withChange<Answers>({}, { name: 'Зал', offset: 5 }, stored)
  expect(changed).toEqual({ name: 'Зал', offset: 5 })
  const emptied = withChange(changed, { offset: undefined }, stored)
  expect(emptied).toEqual({ name: 'Зал' })
  expect(withChange(emptied, { name: 'Кухня' }, stored)).toEqual({})
})
