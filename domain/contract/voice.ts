// Audio types of voice notes: recorders name one format in many ways, the service takes one.

import { VoiceContentType } from '../records/voice.ts'

const EXTENSIONS: Record<VoiceContentType, string> = {
  'audio/mp4': 'm4a',
  'audio/aac': 'aac',
  'audio/webm': 'webm',
  'audio/ogg': 'ogg',
  'audio/mpeg': 'mp3',
  'audio/wav': 'wav',
  'audio/3gpp': '3gp',
}

const ALIASES: Record<VoiceContentType, readonly string[]> = {
  'audio/mp4': ['audio/m4a', 'audio/x-m4a', 'video/mp4'],
  'audio/aac': ['audio/x-aac'],
  'audio/webm': ['video/webm'],
  'audio/ogg': ['audio/opus'],
  'audio/mpeg': ['audio/mp3'],
  'audio/wav': ['audio/x-wav', 'audio/wave', 'audio/vnd.wave'],
  'audio/3gpp': [],
}

/** The accepted type for what a recorder reports ("audio/x-m4a; codecs=…"), or null. */
export function voiceContentType(type: string | null | undefined): VoiceContentType | null {
  const name = (type ?? '').split(';', 1)[0]?.trim().toLowerCase() ?? ''
  return (
    VoiceContentType.options.find((known) => known === name || ALIASES[known].includes(name)) ??
    null
  )
}

export function voiceFileExtension(type: string): string | null {
  const known = VoiceContentType.options.find((option) => option === type)
  return known ? EXTENSIONS[known] : null
}
