// An answer before it goes on the line.

import type { ServerResponse } from 'node:http'

export interface Reply {
  status: number
  type?: string
  body?: string | Uint8Array
}

export function jsonReply(status: number, body: unknown): Reply {
  return { status, type: 'application/json; charset=utf-8', body: JSON.stringify(body) }
}

export function send(response: ServerResponse, { status, type, body }: Reply): void {
  writeHead(response, { status, type, body })
  response.end(body)
}

/** Answers are about one user and change at any time: nobody may keep them. */
export function writeHead(response: ServerResponse, { status, type, body }: Reply): void {
  response.writeHead(status, {
    ...(type && { 'content-type': type }),
    ...(body !== undefined && { 'content-length': Buffer.byteLength(body) }),
    'cache-control': 'no-store',
    'x-content-type-options': 'nosniff',
  })
}
