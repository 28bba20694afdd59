// Reads the body of a request, never more of it than allowed. What comes beyond that is taken off
// the line unread: a client that is still sending would not see the answer.

import type { IncomingMessage } from 'node:http'
import * as v from 'valibot'
import { Refusal } from './refusal.ts'

/** Reads what one route expects. */
export type ReadBody<Body> = (request: IncomingMessage) => Promise<Body>

export interface Upload {
  /** "image/jpeg", without parameters. */
  type: string
  /** Null: there were too many. */
  bytes: Uint8Array | null
}

const JSON_MAX_BYTES = 1_048_576

interface JsonRules {
  maxBytes?: number
  /** What a body that breaks the schema is told. */
  refusal?: () => Refusal
}

export function json<Body>(
  schema: v.GenericSchema<unknown, Body>,
  { maxBytes = JSON_MAX_BYTES, refusal = badRequest }: JsonRules = {},
): ReadBody<Body> {
  return async (request) => {
    const bytes = await readBytes(request, maxBytes)
    const checked = v.safeParse(schema, bytes && parse(bytes))
    if (!checked.success) throw refusal()

    return checked.output
  }
}

export function upload(maxBytes: number): ReadBody<Upload> {
  return async (request) => ({
    type: mediaType(request),
    bytes: await readBytes(request, maxBytes),
  })
}

/** The content type without its parameters. */
export function mediaType(request: IncomingMessage): string {
  return (request.headers['content-type'] ?? '').split(';', 1)[0]!.trim().toLowerCase()
}

export function badRequest(): Refusal {
  return new Refusal(400, 'bad_request', 'Запрос заполнен неверно.')
}

async function readBytes(request: IncomingMessage, maxBytes: number): Promise<Buffer | null> {
  const parts: Buffer[] = []
  let size = 0
  for await (const part of request) {
    size += part.length
    if (size <= maxBytes) parts.push(part)
    else parts.length = 0
  }
  return size <= maxBytes ? Buffer.concat(parts) : null
}

function parse(bytes: Buffer): unknown {
  try {
    return JSON.parse(bytes.toString())
  } catch {
    return undefined // which no schema takes
  }
}
