// `npm test`: unit tests, then journeys, even when the first fail. Arguments choose unit tests only.

import { spawnSync } from 'node:child_process'

const asked = process.argv.slice(2)
const runs = asked.length > 0 ? [['test:unit', '--', ...asked]] : [['test:unit'], ['journeys']]

for (const words of runs) {
  const { status } = spawnSync('npm', ['run', '--silent', ...words], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status !== 0) process.exitCode = 1
}
