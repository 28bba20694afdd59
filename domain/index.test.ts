import { join } from 'node:path'
import { API } from 'typescript/sync'
import { expect, it } from 'vitest'
import * as entry from './index.ts'

it('tells rooms with tiles by the name that callers know', () => {
  expect(entry.isWetRoom({ name: 'Кухня-гостиная', kind: 'living' })).toBe(true)
})

// Callers outside this repository fail at import when a name is gone, and no module here would notice.
it('offers the names that callers know', async () => {
  const names = ['index.ts', 'rooms.ts'].flatMap((file) =>
    offeredNames(file).map((name) => `${file} ${name}\n`),
  )
  // Add new names by `npm run test:unit -- domain/index -u`, and read in the diff what callers lose.
  await expect(names.join('')).toMatchFileSnapshot('offered-names.txt')
})

/** Values and types. */
function offeredNames(file: string): string[] {
  const api = new API({ cwd: import.meta.dirname })
  const config = join(import.meta.dirname, 'tsconfig.json')
  const project = api.createSnapshot({ openProjects: [config] }).getConfiguredProject(config)!
  const source = project.program.getSourceFile(join(import.meta.dirname, file))!
  const names = project.checker.getExportsOfModule(project.checker.getSymbolAtLocation(source)!)
  api.close()
  return names.map(({ name }) => name).sort()
}
