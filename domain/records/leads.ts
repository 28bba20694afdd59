// Sign-up requests of prospective customers, sent from a web form.

import * as v from 'valibot'
import { Int, Timestamp, textBetween, textUpTo, trimmedBetween, trimmedUpTo } from './fields.ts'

export const LEADS_PATH = '/leads'
export const LEAD_NAME_MAX = 80
export const LEAD_CITY_MAX = 60
/**
 * Counted after trimming, as are the limits for name and city.
 */
export const LEAD_COMMENT_MAX = 1000
/** The form's trap field, which people leave empty. */
export const LEAD_HONEYPOT_FIELD = 'website'
/** The privacy notice in force. */
export const PRIVACY_VERSION = 'draft-2026-10-05'

/**
 * Lower-case codes with an 'other', unlike the upper-case `Region` of a brigade, so the two cannot
 * be compared or assigned directly.
 */
export const LeadCountry = v.picklist(['kg', 'kz', 'other'])
export type LeadCountry = v.InferOutput<typeof LeadCountry>

export const LeadCrewSize = v.picklist(['solo', '2-4', '5-9', '10-15', '16+'])
export type LeadCrewSize = v.InferOutput<typeof LeadCrewSize>

/**
 * Name and city are trimmed before they are measured, so one made of spaces fails the minimum of
 * 1. The phone is stored as typed, and its 5 to 32 characters include spaces and signs. Consent
 * must be exactly true: false or a missing key fails. Text in the trap field still parses, up to
 * 500 characters, and stays in the output for the caller to see.
 */
export const LeadBody = v.object({
  name: trimmedBetween(1, LEAD_NAME_MAX),
  phone: textBetween(5, 32),
  country: LeadCountry,
  city: trimmedBetween(1, LEAD_CITY_MAX),
  crewSize: LeadCrewSize,
  comment: v.optional(trimmedUpTo(LEAD_COMMENT_MAX)),
  consent: v.literal(true),
  [LEAD_HONEYPOT_FIELD]: v.optional(textUpTo(500)),
})
export type LeadBody = v.InferOutput<typeof LeadBody>

export const LeadResponse = v.object({ ok: v.literal(true) })
export type LeadResponse = v.InferOutput<typeof LeadResponse>

export const LeadStatus = v.picklist(['new', 'contacted'])
export type LeadStatus = v.InferOutput<typeof LeadStatus>

/**
 * Looser than `LeadBody`: the texts have no length limits, and `city` may be null although the
 * form requires it.
 */
export const AdminLead = v.object({
  id: v.string(),
  name: v.string(),
  phone: v.string(),
  country: LeadCountry,
  city: v.nullable(v.string()),
  crewSize: LeadCrewSize,
  comment: v.nullable(v.string()),
  status: LeadStatus,
  createdAt: Timestamp,
  contactedAt: v.nullable(Timestamp),
})
export type AdminLead = v.InferOutput<typeof AdminLead>

export const AdminLeadsResponse = v.object({
  leads: v.array(AdminLead),
  counts: v.object({ new: Int, contacted: Int }),
})
export type AdminLeadsResponse = v.InferOutput<typeof AdminLeadsResponse>

/**
 * Carries the status alone; `v.object` drops other keys, so a `contactedAt` sent along does not
 * survive parsing.
 */
export const AdminLeadUpdate = v.object({ status: LeadStatus })
export type AdminLeadUpdate = v.InferOutput<typeof AdminLeadUpdate>

export const AdminLeadUpdateResponse = v.object({ lead: AdminLead })
export type AdminLeadUpdateResponse = v.InferOutput<typeof AdminLeadUpdateResponse>
