// Trouble on the line, ordered under /_dev/fail. Some kinds strike before the request is looked at;
// with the others its work is done, and only the answer is late, cut off or wrong.

import type { ServerResponse } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Context } from '../context.ts'
import { unauthorized } from '../http/callers.ts'
import { failure } from '../http/exchange.ts'
import { jsonReply, type Reply, send, writeHead } from '../http/reply.ts'
import { type Trouble, used } from '../switches.ts'

/** The trouble that this request is to have. */
export function takeTrouble(
  { switches }: Context,
  method: string | undefined,
  path: string,
): Trouble | null {
  const { trouble } = switches
  if (!trouble || !path.includes(trouble.path)) return null
  if (trouble.method !== undefined && trouble.method.toUpperCase() !== method) return null

  switches.trouble = used(trouble)
  return trouble
}

/** What is answered without doing the request's work; null when the work is to be done. */
export function answerInstead(context: Context, { mode }: Trouble): Reply | null {
  switch (mode) {
    case 'offline':
      return { status: 0 }
    case '500':
      return failure(context, 'a request that was to fail', 'ordered under /_dev/fail')
    case '502':
      return {
        status: 502,
        type: 'text/html; charset=utf-8',
        body: '<!doctype html><title>502</title><h1>Bad Gateway</h1>',
      }
    case '401':
      return jsonReply(401, unauthorized().body)
    case '429':
      return { status: 429 }
    default:
      return null
  }
}

export async function sendWithTrouble(
  response: ServerResponse,
  reply: Reply,
  { mode, ms }: Trouble,
): Promise<void> {
  if (mode === 'offline') {
    response.destroy()
  } else if (mode === 'stall') {
    writeHead(response, reply)
    response.flushHeaders()
  } else if (mode === 'bad') {
    send(response, jsonReply(200, {})) // every answer has a field that must be there
  } else {
    if (mode === 'slow') await sleep(ms, undefined, { ref: false })
    send(response, reply)
  }
}
