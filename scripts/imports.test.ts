import { describe, expect, it } from 'vitest'
import { refusal } from './imports.ts'

describe('the direction of imports', () => {
  it.each([
    ['domain/drawing/plan.ts', '../room/solver.ts'],
    ['domain/dictation/report/parse.ts', '../../contract/reports/reports.ts'],
    ['domain/rooms.ts', './drawing/plan.ts'],
    ['domain/sheets/plans/sockets.ts', '../base/canvas.ts'],
    ['domain/sheets/base/canvas.ts', './symbols/lamp.ts'],
    ['domain/sheets/base/canvas.ts', '../../drawing/plan.ts'],
    ['data/session.ts', '@crew/domain/records/sync'],
    ['app/room/element/draft.ts', '@crew/domain/design/led-power'],
    ['service/server.ts', '@crew/domain/design/led'],
    ['data/react/auth.tsx', '../session.ts'],
    ['app/ui/button.tsx', 'react-native'],
    ['app/platform/share.ts', 'expo-sharing'],
    ['app/projects/project-screen.tsx', '../room/unchecked'],
    ['service/server.ts', 'node:http'],
  ])('lets %s import %s', (file, from) => {
    expect(refusal(file, from)).toBeNull()
  })

  it.each([
    ['domain/room/solver.ts', '../drawing/plan.ts'],
    ['domain/room/solver.ts', '../rooms.ts'],
    ['domain/drafts/materials.ts', '../sheets/base/canvas.ts'],
    ['domain/sheets/base/canvas.ts', '../plans/sockets.ts'],
    ['domain/sheets/plans/sockets.ts', '../documents/title.ts'],
    ['domain/sheets/plans/sockets.ts', '../sheet.ts'],
    ['domain/room/solver.ts', '../../data/session.ts'],
    ['domain/room/solver.ts', 'node:fs'],
    ['domain/room/solver.ts', 'react'],
    ['data/session.ts', 'react'],
    ['data/session.ts', '@crew/domain'],
    ['app/room/element/draft.ts', '@crew/domain/rooms'],
    ['app/room/element/draft.ts', '@crew/domain/design/led'],
    ['data/session.ts', './react/auth.tsx'],
    ['data/react/auth.tsx', 'react-native'],
    ['data/session.ts', '@crew/service/server'],
    ['app/ui/button.tsx', 'expo-crypto'],
    ['app/ui/button.tsx', './theme.ts'],
    ['app/ui/button.tsx', '../room/room-screen'],
    ['app/ui/button.tsx', '../../domain/index.ts'],
    ['service/server.ts', '@crew/data/session'],
  ])('keeps %s from importing %s', (file, from) => {
    expect(refusal(file, from)).not.toBeNull()
  })

  it('leaves the abilities of the device to app/platform/', () => {
    expect(refusal('app/ui/button.tsx', 'react-native', '{ AppState, View }')).not.toBeNull()
    expect(refusal('app/platform/foreground.ts', 'react-native', '{ AppState }')).toBeNull()
  })
})
