// Answers of the API and of the switches. Every failure is a JSON record with a machine code and a
// Russian text for the user.

import type { IncomingMessage, ServerResponse } from 'node:http'

export function answerApi(request: IncomingMessage, response: ServerResponse): void {
  request.resume()
  response.writeHead(404, { 'content-type': 'application/json; charset=utf-8' })
  response.end(JSON.stringify({ error: 'not_found', message: 'Такого адреса нет.' }))
}
