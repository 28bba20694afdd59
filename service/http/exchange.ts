// One request from its address to its answer. Whatever goes wrong, the caller gets a record with a
// code and a Russian text; a failure of our own also gets an id, which stands on the console too.

import { randomBytes } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { formatErrorId, INTERNAL_ERROR_MESSAGE } from '@crew/domain/contract/errors/ids'
import type { ErrorId } from '@crew/domain/records/error-ids'
import type { Context } from '../context.ts'
import { Refusal } from './refusal.ts'
import { jsonReply, type Reply } from './reply.ts'
import type { Params, Route } from './route.ts'

const NO_PARAMS: Params = { brigade: '', project: '', photo: '', note: '', user: '', index: '' }

/** `address` is what follows "/api" or "/_dev", with its query. */
export async function answerRequest(
  context: Context,
  routes: readonly Route[],
  request: IncomingMessage,
  address: string,
): Promise<Reply> {
  const [path = '', query = ''] = address.split('?', 2)
  try {
    for (const route of routes) {
      const params = route.method === request.method ? paramsOf(route, path) : null
      if (params) {
        return await route.answer({ context, request, params }, new URLSearchParams(query))
      }
    }
    throw new Refusal(404, 'not_found', 'Такого адреса нет.')
  } catch (error) {
    if (error instanceof Refusal) return jsonReply(error.status, error.body)
    if (request.errored) return { status: 400 } // the caller left in the middle of the request

    return failure(context, `${request.method} ${path}`, error)
  }
}

/** The answer to a failure of our own. */
export function failure({ print }: Context, place: string, error: unknown): Reply {
  const errorId = newErrorId()
  print(`Error ${errorId} at ${place}: ${error instanceof Error ? error.stack : error}`)
  return jsonReply(500, { error: 'internal', message: INTERNAL_ERROR_MESSAGE, errorId })
}

export function newErrorId(): ErrorId {
  return formatErrorId(randomBytes(8))
}

/** The parameters in the path, or null when it is another route's. */
function paramsOf(route: Route, path: string): Params | null {
  const parts = path.split('/')
  if (parts.length !== route.path.length) return null

  const params = { ...NO_PARAMS }
  for (const [i, expected] of route.path.entries()) {
    const name = expected.slice(1)
    if (!expected.startsWith(':')) {
      if (parts[i] !== expected) return null
    } else if (isParam(name)) params[name] = decodePart(parts[i]!)
  }
  return params
}

function isParam(name: string): name is keyof Params {
  return Object.hasOwn(NO_PARAMS, name)
}

/** A part that is no text is no id either. */
function decodePart(part: string): string {
  try {
    return decodeURIComponent(part)
  } catch {
    return ''
  }
}
