// Every operation of the service that the app uses: its method, path, body and checked answer.

import {
  DICTATION_AI_TIMEOUT_MS,
  type DictationParseBody,
  DictationParseResponse,
} from '@crew/domain/dictation/ai'
import {
  type ReportDictationParseBody,
  ReportDictationParseResponse,
} from '@crew/domain/dictation/report/ai'
import {
  CreateBrigadeResponse,
  MeResponse,
  OtpRequestResponse,
  OtpVerifyResponse,
} from '@crew/domain/records/account'
import { BtiResponse } from '@crew/domain/records/floor-plan'
import { OnboardingResponse, SampleResponse } from '@crew/domain/records/onboarding'
import { MemberEarningsResponse } from '@crew/domain/records/payroll'
import {
  type PhotoAiDecisionBody,
  PhotoAnalysesResponse,
  PhotoAnalysisResponse,
} from '@crew/domain/records/photo-ai'
import { type PurchaseMarkBody, PurchasesResponse } from '@crew/domain/records/purchases'
import { ProjectWorksResponse } from '@crew/domain/records/reports'
import { type PushRequest, PushResponse } from '@crew/domain/records/sync'
import { VoiceNoteResponse, VoiceNotesResponse } from '@crew/domain/records/voice'
import type { UploadPayload } from '../ports.ts'
import { PullPage } from '../sync/pulled-page.ts'
import { at, type ClientOptions, ServiceConnection } from './client.ts'

export type ApiClient = ReturnType<typeof createApiClient>

/** What accompanies the upload of a voice note. */
interface VoiceUpload {
  id: string
  projectId: string
  roomId?: string | undefined
  wallId?: string | undefined
  durationMs: number
  recordedAt: string
}

export function createApiClient(options: ClientOptions) {
  const service = new ServiceConnection(options)

  return {
    baseUrl: service.baseUrl,

    // Signing in
    requestOtp: (phone: string) =>
      service.json('POST', '/auth/otp/request', { body: { phone }, answer: OtpRequestResponse }),
    verifyOtp: (phone: string, code: string) =>
      service.json('POST', '/auth/otp/verify', {
        body: { phone, code },
        answer: OtpVerifyResponse,
      }),
    logout: () => service.json('POST', '/auth/logout'),
    me: () => service.json('GET', '/me', { answer: MeResponse }),

    // Brigades
    createBrigade: (name: string) =>
      service.json('POST', '/brigades', { body: { name }, answer: CreateBrigadeResponse }),
    leaveBrigade: (brigadeId: string, userId: string) =>
      service.json('DELETE', at`/brigades/${brigadeId}/members/${userId}`),
    onboarding: (brigadeId: string) =>
      service.json('GET', at`/brigades/${brigadeId}/onboarding`, { answer: OnboardingResponse }),
    dismissOnboarding: (brigadeId: string) =>
      service.json('POST', at`/brigades/${brigadeId}/onboarding/dismiss`, {
        answer: OnboardingResponse,
      }),
    createSample: (brigadeId: string) =>
      service.json('POST', at`/brigades/${brigadeId}/sample`, { answer: SampleResponse }),

    // Synced records and photos
    push: (brigadeId: string, changes: PushRequest['changes'], timeoutMs?: number) =>
      service.json('POST', at`/brigades/${brigadeId}/sync/push`, {
        body: { changes },
        answer: PushResponse,
        timeoutMs,
      }),
    pull: (brigadeId: string, since: number, page: { limit?: number; timeoutMs?: number } = {}) =>
      service.json('GET', at`/brigades/${brigadeId}/sync/pull`, {
        query: { since, limit: page.limit },
        answer: PullPage,
        timeoutMs: page.timeoutMs,
      }),
    uploadPhoto: (brigadeId: string, photoId: string, payload: UploadPayload, timeoutMs?: number) =>
      service.upload(at`/brigades/${brigadeId}/photos/${photoId}/content`, payload, { timeoutMs }),
    photoContent: (brigadeId: string, photoId: string) =>
      service.file(at`/brigades/${brigadeId}/photos/${photoId}/content`, 'image/*'),

    // What the service's AI sees on photos and floor plans
    photoAnalyses: (brigadeId: string, projectId: string) =>
      service.json('GET', at`/brigades/${brigadeId}/projects/${projectId}/photo-analyses`, {
        answer: PhotoAnalysesResponse,
      }),
    retryPhotoAnalysis: (brigadeId: string, photoId: string) =>
      service.json('POST', at`/brigades/${brigadeId}/photos/${photoId}/analysis/retry`, {
        answer: PhotoAnalysisResponse,
      }),
    decidePhotoSuggestion: (
      brigadeId: string,
      photoId: string,
      index: number,
      body: PhotoAiDecisionBody,
    ) =>
      service.json(
        'POST',
        at`/brigades/${brigadeId}/photos/${photoId}/analysis/elements/${index}`,
        {
          body,
          answer: PhotoAnalysisResponse,
        },
      ),
    btiPhotos: (brigadeId: string, projectId: string) =>
      service.json('GET', at`/brigades/${brigadeId}/projects/${projectId}/bti`, {
        answer: BtiResponse,
      }),
    retryBti: (brigadeId: string, projectId: string, photoId: string) =>
      service.json('POST', at`/brigades/${brigadeId}/projects/${projectId}/bti/${photoId}/retry`, {
        answer: BtiResponse,
      }),

    // Works, purchases, earnings
    projectWorks: (brigadeId: string, projectId: string) =>
      service.json('GET', at`/brigades/${brigadeId}/projects/${projectId}/works`, {
        answer: ProjectWorksResponse,
      }),
    purchases: (brigadeId: string, projectId: string) =>
      service.json('GET', at`/brigades/${brigadeId}/projects/${projectId}/purchases`, {
        answer: PurchasesResponse,
      }),
    markPurchase: (brigadeId: string, projectId: string, body: PurchaseMarkBody) =>
      service.json('PUT', at`/brigades/${brigadeId}/projects/${projectId}/purchases/marks`, {
        body,
        answer: PurchasesResponse,
      }),
    myEarnings: (brigadeId: string, { from, to }: { from: string; to: string }) =>
      service.json('GET', at`/brigades/${brigadeId}/payroll/me`, {
        query: { from, to },
        answer: MemberEarningsResponse,
      }),

    // Voice notes
    voiceNotes: (brigadeId: string, projectId: string) =>
      service.json('GET', at`/brigades/${brigadeId}/projects/${projectId}/voice-notes`, {
        answer: VoiceNotesResponse,
      }),
    retryVoiceNote: (brigadeId: string, noteId: string) =>
      service.json('POST', at`/brigades/${brigadeId}/voice-notes/${noteId}/retry`, {
        answer: VoiceNoteResponse,
      }),
    uploadVoiceNote: (
      brigadeId: string,
      note: VoiceUpload,
      payload: UploadPayload,
      timeoutMs?: number,
    ) =>
      service.upload(at`/brigades/${brigadeId}/voice-notes/${note.id}`, payload, {
        query: {
          projectId: note.projectId,
          roomId: note.roomId || undefined,
          wallId: note.wallId || undefined,
          durationMs: note.durationMs,
          recordedAt: note.recordedAt,
        },
        answer: VoiceNoteResponse,
        timeoutMs,
      }),
    voiceAudio: (brigadeId: string, noteId: string) =>
      service.file(at`/brigades/${brigadeId}/voice-notes/${noteId}/audio`),

    // AI readings of dictated texts, which take longer than other answers
    parseDictationAi: (brigadeId: string, body: DictationParseBody) =>
      service.json('POST', at`/brigades/${brigadeId}/dictation/parse`, {
        body,
        answer: DictationParseResponse,
        timeoutMs: DICTATION_AI_TIMEOUT_MS,
      }),
    parseReportDictationAi: (brigadeId: string, body: ReportDictationParseBody) =>
      service.json('POST', at`/brigades/${brigadeId}/dictation/report`, {
        body,
        answer: ReportDictationParseResponse,
        timeoutMs: DICTATION_AI_TIMEOUT_MS,
      }),
  }
}
