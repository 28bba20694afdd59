/*
 * Checks which changes of a room the point's card hands over, which chip it shows as chosen, and
 * that deleting waits for an answer. The card is rendered with mocks for its callbacks, inside the
 * provider that its question needs. Because an edit is a function, the tests apply the last one to
 * a small room and compare the point that comes out.
 */
import type { Room, WallElement } from '@crew/domain/records/room'
import { act, fireEvent, render, screen } from '@testing-library/react'
import { describe, expect, it, vi } from 'vitest'
import { ConfirmProvider } from '../../ui/confirm'
import type { CardEdit } from './editor-state'
import { PointPopover } from './point-card'

const socket: WallElement = { id: 's', type: 'socket', wallId: 'w', offset: 900, elevation: 300 }
const other: WallElement = { ...socket, id: 'other' }

/** Shows the card of a point; `edited` is the point after the card's last change of the room. */
function open(element: WallElement) {
  const onEdit = vi.fn<(edit: CardEdit) => void>()
  const onDelete = vi.fn()
  render(
    <ConfirmProvider>
      <PointPopover
        element={element}
        onEdit={onEdit}
        onDelete={onDelete}
        onMore={vi.fn()}
        onClose={vi.fn()}
      />
    </ConfirmProvider>,
  )
  const room: Room = { id: 'r', name: 'Кухня', walls: [], elements: [element, other] }
  // Each call starts again from the untouched room, so earlier edits do not add up: after the
  // second one in a test, only that change shows.
  const edited = () => {
    const [{ change }] = onEdit.mock.lastCall!
    const changed = change(room)
    // Compares by identity: a change must hand back the neighbour as the same object, not as an
    // equal copy.
    expect(changed.elements![1]).toBe(other)
    return changed.elements![0]
  }
  return { edited, onDelete }
}

function type(label: string, text: string) {
  const box = screen.getByLabelText(label)
  fireEvent.change(box, { target: { value: text } })
  fireEvent.blur(box)
}

describe('the card of a wall point', () => {
  it('sets what was measured, and takes away what was emptied', () => {
    const { edited } = open(socket)
    // Lengths are typed in metres with a decimal comma and stored in millimetres, so 1,2 becomes
    // 1200.
    type('От угла до центра', '1,2')
    expect(edited()).toEqual({ ...socket, offset: 1200 })
    type('Высота центра', '')
    // The key itself must be gone; toEqual would also accept one that is left as undefined.
    expect(edited()).not.toHaveProperty('elevation')
    expect(screen.queryByText('Подтвердить')).toBeNull()
  })

  it('confirms a point placed by norms, alone or with a change', () => {
    const fromNorms: WallElement = { ...socket, source: { kind: 'norm_auto' } }
    const { edited } = open(fromNorms)
    fireEvent.click(screen.getByText('Подтвердить'))
    expect(edited()).toEqual({ ...fromNorms, confirmed: true })
    fireEvent.click(screen.getByText('Двойная'))
    // The click before this one left no trace in the room, so the confirmation here comes from the
    // change of places itself.
    expect(edited()).toEqual({ ...fromNorms, gang: 2, confirmed: true })
  })

  it.each<[string, Partial<WallElement>, string | null]>([
    ['a large switch', { type: 'switch', gang: 5 }, 'Трёхклавишный'],
    ['an internet socket', { type: 'lowvoltage', lowVoltage: 'internet' }, 'Одинарная'],
    ['a Wi-Fi point', { type: 'lowvoltage', lowVoltage: 'wifi' }, null],
  ])('knows the places of %s', (_, fields, chosen) => {
    open({ ...socket, ...fields })
    // The query form returns an empty list where a point has no chips, as for Wi-Fi, instead of
    // throwing.
    const chips = screen.queryAllByRole('radio', { checked: true })
    expect(chips.map((chip) => chip.textContent)).toEqual(chosen === null ? [] : [chosen])
  })

  it('deletes only after a yes', async () => {
    const { onDelete } = open(socket)
    fireEvent.click(screen.getByRole('button', { name: 'Удалить' }))
    expect(screen.getByText('Удалить: Розетка?')).toBeTruthy()
    expect(onDelete).not.toHaveBeenCalled()
    // While the question is open two buttons have this name; the second one is the answer.
    const [, yes] = screen.getAllByRole('button', { name: 'Удалить' })
    // The answer arrives asynchronously, so act is awaited before looking at the mock.
    await act(async () => void fireEvent.click(yes!))
    expect(onDelete).toHaveBeenCalledOnce()
  })
})
