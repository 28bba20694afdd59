// One exchange of the API: who may call it, what its body and query must be, what it answers.
// Both sides are checked here and nowhere else. A handler runs as one transaction.

import type { IncomingMessage } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import * as v from 'valibot'
import type { Context } from '../context.ts'
import { badRequest, json, type ReadBody } from './bodies.ts'
import { Refusal } from './refusal.ts'
import { jsonReply, type Reply } from './reply.ts'

/** Parts of the address; empty where a path has none. */
export interface Params {
  brigade: string
  project: string
  photo: string
  note: string
  user: string
  index: string
}

/** A request that has found its route. */
export interface Visit {
  context: Context
  request: IncomingMessage
  params: Params
}

export interface Route {
  method: string
  /** ['', 'brigades', ':brigade'] */
  path: readonly string[]
  answer: (visit: Visit, query: URLSearchParams) => Promise<Reply>
}

interface Form<Body, Query, Answer> {
  body?: v.GenericSchema<unknown, Body> | ReadBody<Body>
  query?: v.GenericSchema<unknown, Query>
  /** Without one the answer has no body. */
  answer?: v.GenericSchema<Answer, unknown>
  /** How long the answer takes. */
  delayMs?: (context: Context) => number
}

/** Answers with a stored file instead of JSON. */
export const FileAnswer = v.object({ type: v.string(), bytes: v.instance(Uint8Array) })

/**
 * Makes the function that writes a line of the route table. `enter` lets a request in or refuses
 * it, and says what the handler learns of its caller.
 */
export function routesFor<Caller extends object>(enter: (visit: Visit) => Caller) {
  return <Body, Query, Answer>(
    line: `${'GET' | 'POST' | 'PUT' | 'DELETE'} /${string}`,
    form: Form<Body, Query, Answer>,
    handle: (call: Caller & { body: Body; query: Query }) => Answer,
  ): Route => {
    const [method = '', path = ''] = line.split(' ')
    const readBody = typeof form.body === 'object' ? json(form.body) : form.body

    return {
      method,
      path: path.split('/'),
      answer: async (visit, search) => {
        const { context, request } = visit
        enter(visit) // strangers are refused before their body is read

        // A handler sees a body or a query only when its route has one.
        const body = (await readBody?.(request)) as Body
        const query = (form.query && checkedQuery(form.query, search)) as Query
        const reply = context.store.atOnce(() =>
          orRefusal(() => replyOf(form.answer, handle({ ...enter(visit), body, query }))),
        )
        if (form.delayMs) await sleep(form.delayMs(context), undefined, { ref: false })
        return reply
      },
    }
  }
}

function checkedQuery<Query>(
  schema: v.GenericSchema<unknown, Query>,
  search: URLSearchParams,
): Query {
  const checked = v.safeParse(schema, Object.fromEntries(search))
  if (!checked.success) throw badRequest()

  return checked.output
}

function replyOf(schema: v.GenericSchema | undefined, answer: unknown): Reply {
  if (!schema) return { status: 204 }

  const checked = v.safeParse(schema, answer)
  if (!checked.success) {
    const places = checked.issues.map((issue) => `${v.getDotPath(issue)} (${issue.type})`)
    throw new Error(`An answer breaks the contract at ${places.join(', ')}`)
  }
  return v.is(FileAnswer, checked.output)
    ? { status: 200, type: checked.output.type, body: checked.output.bytes }
    : jsonReply(200, checked.output)
}

/** A refusal is an answer like any other: what the handler wrote before it stays. */
function orRefusal(work: () => Reply): Reply {
  try {
    return work()
  } catch (error) {
    if (error instanceof Refusal) return jsonReply(error.status, error.body)
    throw error
  }
}
