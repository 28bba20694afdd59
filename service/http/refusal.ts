// A request that the service refuses, with its reason for the app and for the user.
// Whatever the handler wrote before stays, such as the count of wrong codes.

import type { ApiError } from '@crew/domain/records/service'

export class Refusal extends Error {
  readonly status: number
  readonly body: ApiError

  constructor(
    status: number,
    error: string,
    message: string,
    details: Omit<ApiError, 'error' | 'message'> = {},
  ) {
    super(message)
    this.status = status
    this.body = { error, message, ...details }
  }
}
