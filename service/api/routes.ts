// Every exchange that the app makes with its service, a line each: who may call, the address, what
// comes in and what goes out, and the handler.

import { DictationParseBody, DictationParseResponse } from '@crew/domain/dictation/ai'
import {
  ReportDictationParseBody,
  ReportDictationParseResponse,
} from '@crew/domain/dictation/report/ai'
import {
  CreateBrigadeBody,
  CreateBrigadeResponse,
  MeResponse,
  OtpRequestBody,
  OtpRequestResponse,
  OtpVerifyBody,
  OtpVerifyResponse,
} from '@crew/domain/records/account'
import { ClientErrorReport, ClientErrorResponse } from '@crew/domain/records/error-ids'
import { BtiResponse } from '@crew/domain/records/floor-plan'
import { OnboardingResponse, SampleResponse } from '@crew/domain/records/onboarding'
import { MemberEarningsResponse, PayrollQuery } from '@crew/domain/records/payroll'
import {
  PhotoAiDecisionBody,
  PhotoAnalysesResponse,
  PhotoAnalysisResponse,
} from '@crew/domain/records/photo-ai'
import { PurchaseMarkBody, PurchasesResponse } from '@crew/domain/records/purchases'
import { ProjectWorksResponse } from '@crew/domain/records/reports'
import { HealthResponse } from '@crew/domain/records/service'
import {
  PHOTO_MAX_BYTES,
  PullQuery,
  PullResponse,
  PushRequest,
  PushResponse,
} from '@crew/domain/records/sync'
import {
  VOICE_MAX_BYTES,
  VoiceNoteResponse,
  VoiceNotesResponse,
  VoiceUploadQuery,
} from '@crew/domain/records/voice'
import { json, upload } from '../http/bodies.ts'
import { forAnybody, forMembers, forProjects, forUsers } from '../http/callers.ts'
import { Refusal } from '../http/refusal.ts'
import { FileAnswer, type Route } from '../http/route.ts'
import { createBrigade, leaveBrigade } from './brigades.ts'
import { reportClientError } from './client-errors.ts'
import { dictationDelayMs, readDictation } from './dictation.ts'
import { createSample, dismissOnboarding, onboarding } from './first-steps.ts'
import { floorPlans, readFloorPlanAgain } from './floor-plans.ts'
import { myEarnings } from './payroll.ts'
import { decide, readAgain, wallPhotoReadings } from './photo-readings.ts'
import { getPhoto, putPhoto } from './photos.ts'
import { pull } from './pull.ts'
import { markPurchase, purchases } from './purchases.ts'
import { push } from './push.ts'
import { readReportDictation } from './report-dictation.ts'
import { me, requestCode, signOut, verifyCode } from './sign-in.ts'
import { getRecording, putVoiceNote, transcribeAgain, voiceNotes } from './voice-notes.ts'
import { works } from './works.ts'

/** The app answers this by sending the changes one by one, also when together they are too long. */
const changes = json(PushRequest, {
  maxBytes: 33_554_432,
  refusal: () => new Refusal(422, 'invalid_change', 'Запись заполнена неверно.'),
})

const BRIGADE = '/brigades/:brigade'
const PROJECT = `${BRIGADE}/projects/:project` as const

export const API_ROUTES: readonly Route[] = [
  forAnybody('GET /health', { answer: HealthResponse }, () => ({ status: 'ok', db: 'ok' })),
  forAnybody(
    'POST /client-errors',
    { body: ClientErrorReport, answer: ClientErrorResponse },
    reportClientError,
  ),

  forAnybody(
    'POST /auth/otp/request',
    { body: OtpRequestBody, answer: OtpRequestResponse },
    requestCode,
  ),
  forAnybody(
    'POST /auth/otp/verify',
    { body: OtpVerifyBody, answer: OtpVerifyResponse },
    verifyCode,
  ),
  forUsers('POST /auth/logout', {}, signOut),
  forUsers('GET /me', { answer: MeResponse }, me),

  forUsers(
    'POST /brigades',
    { body: CreateBrigadeBody, answer: CreateBrigadeResponse },
    createBrigade,
  ),
  forMembers(`DELETE ${BRIGADE}/members/:user`, {}, leaveBrigade),

  forMembers(`POST ${BRIGADE}/sync/push`, { body: changes, answer: PushResponse }, push),
  forMembers(`GET ${BRIGADE}/sync/pull`, { query: PullQuery, answer: PullResponse }, pull),

  forMembers(`PUT ${BRIGADE}/photos/:photo/content`, { body: upload(PHOTO_MAX_BYTES) }, putPhoto),
  forMembers(`GET ${BRIGADE}/photos/:photo/content`, { answer: FileAnswer }, getPhoto),
  forProjects(
    `GET ${PROJECT}/photo-analyses`,
    { answer: PhotoAnalysesResponse },
    wallPhotoReadings,
  ),
  forMembers(
    `POST ${BRIGADE}/photos/:photo/analysis/retry`,
    { answer: PhotoAnalysisResponse },
    readAgain,
  ),
  forMembers(
    `POST ${BRIGADE}/photos/:photo/analysis/elements/:index`,
    { body: PhotoAiDecisionBody, answer: PhotoAnalysisResponse },
    decide,
  ),
  forProjects(`GET ${PROJECT}/bti`, { answer: BtiResponse }, floorPlans),
  forProjects(`POST ${PROJECT}/bti/:photo/retry`, { answer: BtiResponse }, readFloorPlanAgain),

  forMembers(
    `PUT ${BRIGADE}/voice-notes/:note`,
    { body: upload(VOICE_MAX_BYTES), query: VoiceUploadQuery, answer: VoiceNoteResponse },
    putVoiceNote,
  ),
  forProjects(`GET ${PROJECT}/voice-notes`, { answer: VoiceNotesResponse }, voiceNotes),
  forMembers(
    `POST ${BRIGADE}/voice-notes/:note/retry`,
    { answer: VoiceNoteResponse },
    transcribeAgain,
  ),
  forMembers(`GET ${BRIGADE}/voice-notes/:note/audio`, { answer: FileAnswer }, getRecording),

  forMembers(
    `POST ${BRIGADE}/dictation/parse`,
    {
      body: DictationParseBody,
      answer: DictationParseResponse,
      delayMs: dictationDelayMs,
    },
    readDictation,
  ),
  forMembers(
    `POST ${BRIGADE}/dictation/report`,
    {
      body: ReportDictationParseBody,
      answer: ReportDictationParseResponse,
      delayMs: dictationDelayMs,
    },
    readReportDictation,
  ),

  forProjects(`GET ${PROJECT}/works`, { answer: ProjectWorksResponse }, works),
  forProjects(`GET ${PROJECT}/purchases`, { answer: PurchasesResponse }, purchases),
  forProjects(
    `PUT ${PROJECT}/purchases/marks`,
    { body: PurchaseMarkBody, answer: PurchasesResponse },
    markPurchase,
  ),
  forMembers(
    `GET ${BRIGADE}/payroll/me`,
    { query: PayrollQuery, answer: MemberEarningsResponse },
    myEarnings,
  ),

  forMembers(`GET ${BRIGADE}/onboarding`, { answer: OnboardingResponse }, onboarding),
  forMembers(
    `POST ${BRIGADE}/onboarding/dismiss`,
    { answer: OnboardingResponse },
    dismissOnboarding,
  ),
  forMembers(`POST ${BRIGADE}/sample`, { answer: SampleResponse }, createSample),
]
