// Reads the tables of spoken phrases that the tests compare with: subjects behind "#", phrases at
// the margin, and indented below each phrase its reading, a line for everything read from it.

export interface SpokenPhrase {
  spoken: string
  reading: string[]
}

export function phraseTable(text: string): { title: string; phrases: SpokenPhrase[] }[] {
  const [, ...subjects] = text.split('\n# ')
  return subjects.map((subject) => {
    const [title = '', ...lines] = subject.trim().split('\n')
    const phrases: SpokenPhrase[] = []
    for (const line of lines) {
      if (!line.startsWith(' ')) phrases.push({ spoken: line, reading: [] })
      else if (line.trim() !== 'nothing') phrases.at(-1)?.reading.push(line.trim())
    }
    return { title, phrases }
  })
}
