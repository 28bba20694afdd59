/*
 * Checks that a project sent without `sample` still parses, and that parsing fills in `sample:
 * false` for it.
 */
import * as v from 'valibot'
import { expect, it } from 'vitest'
import { BrigadeProject } from './projects.ts'

it('fills in what an older service leaves out of a project', () => {
  const project = {
    id: 'p',
    name: '',
    address: null,
    clientName: null,
    updatedAt: '',
    estimates: [],
  }
  expect(v.parse(BrigadeProject, project)).toEqual({ ...project, sample: false })
})
