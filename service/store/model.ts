// Everything that the service stores, by kind of row. Times are ISO texts, or milliseconds where
// the name ends in `Ms`.

import type { PublicUser, Role } from '@crew/domain/records/account'
import type { ClientErrorReport } from '@crew/domain/records/error-ids'
import type { Currency, Region } from '@crew/domain/records/money'
import type { OnboardingStepId } from '@crew/domain/records/onboarding'
import type { Payout, PayRate } from '@crew/domain/records/payroll'
import type { PhotoAiDecisionBody } from '@crew/domain/records/photo-ai'
import type { MaterialsBuyer, PurchaseMark, PurchasePhase } from '@crew/domain/records/purchases'
import type { ReportReview } from '@crew/domain/records/reports'
import type { Change } from '@crew/domain/records/sync'
import type { VoiceContentType } from '@crew/domain/records/voice'

export interface Rows {
  user: StoredUser
  code: SentCode
  session: Session
  brigade: StoredBrigade
  member: Member
  record: StoredRecord
  reading: PhotoReading
  voiceNote: StoredVoiceNote
  projectView: ProjectView
  payout: Payout & { userId: string }
  clientError: ClientErrorReport & { id: string }
}

export interface StoredUser extends PublicUser {
  /** Absent: the usual daily rate. */
  rate?: PayRate | null
}

/** The latest sign-in code of a phone number, which is its id. */
interface SentCode {
  id: string
  code: string
  sentAtMs: number
  attemptsLeft: number
  used: boolean
}

/** Its id is the hash of the token: the token itself is not kept. */
export interface Session {
  id: string
  userId: string
}

export interface StoredBrigade {
  id: string
  name: string
  region: Region
  currency: Currency
  createdAt: string
  /** The latest revision given. */
  lastRevision: number
  /** Revisions between these two were left out: a phone has one only from changes that are lost. */
  gaps?: (readonly [after: number, before: number])[]
  showMemberEarnings: boolean
  siteSteps: OnboardingStepId[]
  onboardingDismissed: boolean
}

export interface Member {
  /** `memberId(brigadeId, userId)`. */
  id: string
  brigadeId: string
  userId: string
  role: Role
  allProjects: boolean
  projectIds: string[]
  /** Goes up when the set of records that the member may see changes. */
  access: number
  /** Kept after leaving, so that `access` goes on when the member comes back. */
  left: boolean
}

/** The latest version of one synced record. */
export interface StoredRecord {
  id: string
  brigadeId: string
  /** A project's own id. */
  projectId: string
  revision: number
  change: Change
  /** Of a photo: its bytes are here. */
  uploaded: boolean
  /** Of a report. */
  review: ReportReview
}

/** The AI reading of an uploaded photo, which is its id. What it read follows from the clock. */
export interface PhotoReading {
  id: string
  createdAtMs: number
  startedAtMs: number
  retries: number
  /** By the element's place in the reading. */
  decisions: Record<string, PhotoAiDecisionBody>
  decidedAtMs: number
}

export interface StoredVoiceNote {
  id: string
  brigadeId: string
  projectId: string
  roomId: string | null
  wallId: string | null
  contentType: VoiceContentType
  durationMs: number
  sizeBytes: number
  recordedAt: string
  createdBy: string
  createdAtMs: number
  startedAtMs: number
  /** What the transcription will say. */
  transcript: string
}

/** What the brigade's web client has set for a project, which is its id, and its bought-marks. */
export interface ProjectView {
  id: string
  hiddenLines: string[]
  /** The sockets stand in an estimate of their own. */
  secondEstimate: boolean
  buyer: MaterialsBuyer
  prices: boolean
  marks: (PurchaseMark & { phase: PurchasePhase; key: string })[]
}
