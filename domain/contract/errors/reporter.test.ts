/*
 * Drives `createErrorReporter` with a scripted `send`, a fixed clock and predictable ids. `report`
 * queues a failure and starts a flush by itself, but sending begins a moment later, so several
 * reports made in a row are all queued before the first goes out. Tests therefore await `flush`,
 * which joins the running one, before they look at what was sent. The first group covers building,
 * deduplicating and refusing reports, the second the queue's order, retries and storage.
 */
import { describe, expect, it, vi } from 'vitest'
import {
  createErrorReporter,
  type ErrorReporterOptions,
  type SendOutcome,
  type WaitingReport,
} from './reporter.ts'

/** A reporter whose answers come from a list and whose ids count up from 0. */
function reporterWith(outcomes: SendOutcome[] = [], options: Partial<ErrorReporterOptions> = {}) {
  // Holds the message of each attempt, including those answered with "drop" or "retry".
  const sent: string[] = []
  let ids = 0
  const reporter = createErrorReporter({
    source: 'mobile',
    send: async ({ message }) => {
      sent.push(message)
      // Once the list is used up, every further report succeeds.
      return outcomes.shift() ?? 'sent'
    },
    // All bytes of one call are equal, so the first id is "00000000" and the second "11111111".
    randomBytes: (count) => new Uint8Array(count).fill(ids++),
    now: () => new Date('2027-01-01T10:00:00Z'),
    ...options,
  })
  return { reporter, sent }
}

/** An outbox that survives its reporter. */
function storedOutbox(saved: unknown = []) {
  return {
    saved,
    // `load` and `save` rely on `this`, so they must be called on the outbox object itself.
    load() {
      return this.saved
    },
    save(reports: WaitingReport[]) {
      // The JSON round trip stores a copy, as a real text store would, so later changes to the
      // reports can't reach it.
      this.saved = JSON.parse(JSON.stringify(reports))
    },
  }
}

describe('report', () => {
  it('sends a scrubbed report of the failure with its context', async () => {
    const send = vi.fn(async () => 'sent' as const)
    const { reporter } = reporterWith([], {
      send,
      // The query is cut from the url and 12 becomes ":n"; a brigade id that is no valid entity id
      // is left out of the report.
      context: () => ({ url: '/rooms/12?phone=1', appVersion: '1.0.0', brigadeId: 'not a uuid' }),
    })
    const error = new TypeError('нет ответа на 123456')
    error.stack = 'TypeError\n  at solve (room.ts:1:2)'

    expect(reporter.report({ kind: 'crash', error, context: { step: 2, token: 'x' } })).toBe(
      '00000000',
    )
    await reporter.flush()
    expect(send.mock.calls).toEqual([
      [
        {
          errorId: '00000000',
          source: 'mobile',
          kind: 'crash',
          level: 'error',
          message: 'нет ответа на <code>',
          stack: 'TypeError\n  at solve (room.ts:1:2)',
          url: '/rooms/:n',
          appVersion: '1.0.0',
          context: { name: 'TypeError', step: 2 },
          occurredAt: '2027-01-01T10:00:00.000Z',
        },
      ],
    ])
  })

  // An empty message after trimming gets the placeholder text, and a record without a message is
  // written as JSON with its secret keys removed.
  it.each([
    ['a text', 'сбой', 'сбой'],
    ['nothing', undefined, 'undefined'],
    ['blanks', '  ', '(без текста)'],
    ['a record with a message', { message: 'сбой', name: 'Odd' }, 'сбой'],
    [
      'a record without its secrets',
      { status: 5, auth: { key: 1 }, in: { pass: 1 } },
      '{"status":5,"in":{}}',
    ],
  ])('describes %s that was thrown', async (_, error, message) => {
    const { reporter, sent } = reporterWith()
    reporter.report({ kind: 'other', error })
    await reporter.flush()
    expect(sent).toEqual([message])
  })

  it('gives one failure one id, and stops making new reports at the cap', async () => {
    const { reporter, sent } = reporterWith([], { maxPerSession: 2 })
    const first = new Error('один')
    const refused = new Error('три')

    expect(reporter.report({ kind: 'other', error: first })).toBe('00000000')
    // The same error object returns its first id before any report is built, so the new kind and
    // message have no effect.
    expect(reporter.report({ kind: 'sync', error: first, message: 'иначе' })).toBe('00000000')
    expect(reporter.report({ kind: 'other', message: 'два', errorId: '7K2M9QXZ' })).toBe('7K2M9QXZ')
    expect(reporter.report({ kind: 'other', error: refused })).toBeNull()
    // The refusal is remembered for this object too, so a different message doesn't change the
    // answer.
    expect(reporter.report({ kind: 'other', error: refused, message: 'два' })).toBeNull()
    // Without an error, url, message and empty stack match the second report. That lookup comes
    // before the cap, so the known id is still given.
    expect(reporter.report({ kind: 'other', message: 'два' })).toBe('7K2M9QXZ')
    await reporter.flush()
    expect(sent).toEqual(['один', 'два'])
  })

  it('never fails its caller', () => {
    const broken = () => {
      throw new Error('сломано')
    }
    const { reporter } = reporterWith([], {
      context: broken,
      outbox: { load: broken, save: broken },
    })
    expect(reporter.report({ kind: 'other', message: 'раз' })).toBe('00000000')
    // Without random bytes no id can be made, so the result is null; a broken context or outbox
    // above still leaves an id.
    expect(reporterWith([], { randomBytes: broken }).reporter.report({ kind: 'other' })).toBeNull()
  })
})

describe('flush', () => {
  it('keeps a report that must be tried again, and all after it, in order', async () => {
    // The first answer removes "один", the second stops the flush at "два", so "три" isn't tried
    // and two reports remain.
    const { reporter, sent } = reporterWith(['drop', 'retry'])
    for (const message of ['один', 'два', 'три']) reporter.report({ kind: 'other', message })
    await reporter.flush()
    expect(sent).toEqual(['один', 'два'])
    expect(reporter.pending()).toBe(2)

    await reporter.flush()
    expect(sent).toEqual(['один', 'два', 'два', 'три'])
    expect(reporter.pending()).toBe(0)
  })

  it('takes along a report that is made while it sends', async () => {
    const sent: string[] = []
    let running = 0
    const { reporter } = reporterWith([], {
      async send({ message }) {
        running += 1
        // A failed check here is caught by the reporter as "retry", so it would show only as a
        // message missing from `sent`.
        expect(running).toBe(1)
        // The running pass works on a list loaded earlier. This report only asks for another pass,
        // which then picks it up.
        if (message === 'один') reporter.report({ kind: 'api', message: 'из отправки' })
        await Promise.resolve()
        sent.push(message)
        running -= 1
        return 'sent'
      },
    })
    reporter.report({ kind: 'other', message: 'один' })
    await reporter.flush()
    expect(sent).toEqual(['один', 'из отправки'])
  })

  it('sends what an earlier session left, without its damaged entries', async () => {
    const outbox = storedOutbox()
    // With room for two, "один" is pushed out before sending starts; the retry then leaves "два"
    // and "три" stored.
    const earlier = reporterWith(['retry'], { outbox, maxPending: 2 })
    for (const message of ['один', 'два', 'три'])
      earlier.reporter.report({ kind: 'other', message })
    await earlier.reporter.flush()
    // An entry without the required fields fails validation on loading. It is neither counted nor
    // sent, and the next save drops it from the store.
    outbox.saved = [{ message: 'без полей' }, ...(outbox.saved as unknown[])]

    const later = reporterWith([], { outbox })
    expect(later.reporter.pending()).toBe(2)
    await later.reporter.flush()
    expect(later.sent).toEqual(['два', 'три'])
    expect(outbox.saved).toEqual([])
  })
})
