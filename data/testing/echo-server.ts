// A small HTTP server for the cases of the ports: it answers with what it was asked.
//   /echo        the request as JSON     /status/N    an empty answer with that status
//   /never       no answer at all        /cut         half an answer, then a lost connection

import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

export async function startEchoServer(): Promise<{ address: string; stop: () => Promise<void> }> {
  const server = createServer(async (request, response) => {
    // A browser page of another origin may ask, too.
    response.setHeader('Access-Control-Allow-Origin', '*')
    response.setHeader('Access-Control-Allow-Headers', '*, Authorization, Content-Type')
    response.setHeader('Access-Control-Allow-Methods', '*')
    const { method, headers, url = '' } = request
    if (method === 'OPTIONS') return response.end()
    if (url === '/never') return
    if (url === '/cut') {
      response.writeHead(200, { 'Content-Length': 100 })
      return response.write('[1, 2', () => response.destroy())
    }

    const chunks: Buffer[] = []
    for await (const chunk of request) chunks.push(chunk)
    const status = Number(/^\/status\/(\d+)$/.exec(url)?.[1] ?? 200)
    response.writeHead(status, { 'Content-Type': 'application/json' })
    const body = Buffer.concat(chunks).toString()
    return response.end(status === 200 ? JSON.stringify({ method, headers, body }) : '')
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))

  const { port } = server.address() as AddressInfo
  return {
    address: `http://127.0.0.1:${port}`,
    async stop() {
      server.closeAllConnections()
      await new Promise((resolve) => server.close(resolve))
    },
  }
}
