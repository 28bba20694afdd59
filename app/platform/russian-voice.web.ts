// Whether the browser can read Russian aloud.

/** Browsers load their voices after the page, and one without any never says so. */
const PATIENCE_MS = 1000

export async function hasRussianVoice(): Promise<boolean> {
  if (speechSynthesis.getVoices().length === 0) {
    await new Promise((resolve) => {
      speechSynthesis.addEventListener('voiceschanged', resolve, { once: true })
      setTimeout(resolve, PATIENCE_MS)
    })
  }
  return speechSynthesis.getVoices().some(({ lang }) => /^ru/i.test(lang))
}
