import type { CeilingLight, Room } from '@crew/domain/records/room'
import { solveRoom } from '@crew/domain/room/solver'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { CeilingPopover } from './ceiling-card'

const room: Room = {
  id: 'r',
  name: 'Кухня',
  walls: [4000, 3000, 4000, 3000].map((length, i) => ({ id: `w${i}`, length })),
}
const track: CeilingLight = {
  id: 't',
  kind: 'track',
  wallId: 'w0',
  offset: 500,
  distance: 700,
  length: 1000,
  angleDeg: 30,
}

it('changes a track by what was measured, its direction and its kind', () => {
  const onEdit = vi.fn<(change: (light: CeilingLight) => CeilingLight) => void>()
  render(
    <CeilingPopover
      light={track}
      solved={solveRoom(room)}
      onEdit={onEdit}
      onDelete={vi.fn()}
      onClose={vi.fn()}
    />,
  )
  const edited = () => onEdit.mock.lastCall![0](track)
  const type = (label: string, text: string) => {
    const box = screen.getByLabelText(label)
    fireEvent.change(box, { target: { value: text } })
    fireEvent.blur(box)
  }

  type('От стены 1', '0')
  expect(edited()).toEqual({ ...track, distance: 0 })
  type('От стены 4', '')
  expect(onEdit).toHaveBeenCalledOnce()
  type('Длина шины', '20')
  expect(edited()).toEqual({ ...track, length: 300 })

  expect(screen.getAllByRole('radio', { checked: true })).toHaveLength(1) // neither along nor across
  fireEvent.click(screen.getByText('Поперёк'))
  expect(edited()).toEqual({ ...track, angleDeg: 90 })
  fireEvent.click(screen.getByText('Спот'))
  expect(edited()).toEqual({ id: 't', kind: 'spot', wallId: 'w0', offset: 500, distance: 700 })
})
