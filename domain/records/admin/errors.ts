// Failures of the service and its clients: events that are alike make a group, which is worked through.

import * as v from 'valibot'
import { ErrorId, ErrorKind, ErrorLevel, ErrorSource } from '../error-ids.ts'
import { EntityId, Int, Timestamp } from '../fields.ts'

/**
 * The one property of a group that AdminErrorGroupUpdate can change.
 */
export const ErrorGroupStatus = v.picklist(['open', 'resolved', 'ignored'])
export type ErrorGroupStatus = v.InferOutput<typeof ErrorGroupStatus>

/**
 * The fingerprint ties a group to its events, which carry the same field. The count is kept apart
 * from usersAffected, as one user can meet the same failure many times.
 */
export const AdminErrorGroup = v.object({
  /** Names the group. */
  fingerprint: v.string(),
  source: ErrorSource,
  kind: ErrorKind,
  level: ErrorLevel,
  message: v.string(),
  where: v.nullable(v.string()),
  status: ErrorGroupStatus,
  count: Int,
  usersAffected: Int,
  firstSeenAt: Timestamp,
  lastSeenAt: Timestamp,
  lastErrorId: ErrorId,
})
export type AdminErrorGroup = v.InferOutput<typeof AdminErrorGroup>

/**
 * Each nullable field must be present even when there is nothing to tell; a missing key is
 * refused. Here status is a number from HTTP, unlike the group's status, which is one of three
 * words. Values in context are unknown, so code that reads them has to narrow their type first.
 * The schema doesn't compare createdAt with occurredAt, so don't rely on their order.
 */
export const AdminErrorEvent = v.object({
  errorId: ErrorId,
  fingerprint: v.string(),
  createdAt: Timestamp,
  occurredAt: Timestamp,
  source: ErrorSource,
  kind: ErrorKind,
  level: ErrorLevel,
  message: v.string(),
  stack: v.nullable(v.string()),
  method: v.nullable(v.string()),
  route: v.nullable(v.string()),
  /** Of the HTTP answer. */
  status: v.nullable(Int),
  requestId: v.nullable(v.string()),
  url: v.nullable(v.string()),
  user: v.nullable(v.object({ id: EntityId, phone: v.string(), name: v.nullable(v.string()) })),
  brigade: v.nullable(v.object({ id: EntityId, name: v.string() })),
  appVersion: v.nullable(v.string()),
  platform: v.nullable(v.string()),
  /** The service's own failure behind one that a client reported. */
  serverErrorId: v.nullable(ErrorId),
  context: v.nullable(v.record(v.string(), v.unknown())),
})
export type AdminErrorEvent = v.InferOutput<typeof AdminErrorEvent>

export const AdminErrorGroupsResponse = v.object({ groups: v.array(AdminErrorGroup) })
export type AdminErrorGroupsResponse = v.InferOutput<typeof AdminErrorGroupsResponse>

/**
 * Nothing here checks that the events have the group's fingerprint; whoever builds the answer has
 * to see to that.
 */
export const AdminErrorGroupResponse = v.object({
  group: AdminErrorGroup,
  events: v.array(AdminErrorEvent),
})
export type AdminErrorGroupResponse = v.InferOutput<typeof AdminErrorGroupResponse>

/**
 * The status is required, so an empty update is refused. Other keys are dropped by v.object and
 * can't reach the group this way.
 */
export const AdminErrorGroupUpdate = v.object({ status: ErrorGroupStatus })
export type AdminErrorGroupUpdate = v.InferOutput<typeof AdminErrorGroupUpdate>

export const AdminErrorGroupUpdateResponse = v.object({ group: AdminErrorGroup })
export type AdminErrorGroupUpdateResponse = v.InferOutput<typeof AdminErrorGroupUpdateResponse>

export const AdminErrorEventResponse = v.object({ event: AdminErrorEvent })
export type AdminErrorEventResponse = v.InferOutput<typeof AdminErrorEventResponse>
