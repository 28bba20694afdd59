// Checks the types of every workspace at once. Names given as arguments limit the check to them.

import { spawn } from 'node:child_process'

const PROJECTS = ['domain', 'data', 'service', 'app', 'e2e', 'tests']

const asked = process.argv.slice(2)
const projects = asked.length > 0 ? asked : PROJECTS

function check(project: string): Promise<number> {
  const config = project === 'tests' ? 'tsconfig.json' : `${project}/tsconfig.json`
  return new Promise((resolve) => {
    spawn('tsc', ['-p', config], { stdio: 'inherit', shell: process.platform === 'win32' }).on(
      'close',
      (code) => resolve(code ?? 1),
    )
  })
}

const codes = await Promise.all(projects.map(check))
process.exitCode = codes.some((code) => code !== 0) ? 1 : 0
