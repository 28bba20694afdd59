// How free-size diagrams look: classes that their shapes carry, and the style sheet in each of them.
// The page that shows a diagram may set `--nk-font-draft` to the drawing typeface.

/** The class of every diagram's root: no rule reaches beyond it. */
export const TECH_DIAGRAM_CLASS = 'tpd'

/** Texts: small, large, bold, muted, warning, by pipe. Strokes: line, bus, box and the like. */
const RULES: readonly (readonly [selector: string, declarations: string])[] = [
  [
    '',
    'font-family:var(--nk-font-draft,"Arial Narrow"),"Arial Narrow",Arial,sans-serif;font-style:italic',
  ],
  ['text', 'fill:#1b1b1f;font-size:12.5px;dominant-baseline:central'],
  ['.t-s', 'font-size:11px'],
  ['.t-l', 'font-size:14px'],
  ['.t-b', 'font-weight:700'],
  ['.t-m', 'fill:#5b6070'],
  ['.t-w', 'fill:#a2510b'],
  ['.ln', 'stroke:#1b1b1f;stroke-width:1.2;fill:none;stroke-linecap:round;stroke-linejoin:round'],
  ['.bus', 'stroke-width:2.6'],
  ['.thin', 'stroke:#8e94a3;stroke-width:0.8'],
  ['.frame', 'stroke:#8e94a3;stroke-width:1;stroke-dasharray:6 4;fill:none'],
  ['.box', 'stroke:#1b1b1f;stroke-width:1.2;fill:#fff'],
  ['.dot', 'fill:#1b1b1f;stroke:none'],
  ['.cold', 'stroke:#1d4ed8'],
  ['.hot', 'stroke:#dc2626'],
  ['.sewer', 'stroke:#57534e;stroke-dasharray:5 3'],
  ['.cold-t', 'fill:#1d4ed8'],
  ['.hot-t', 'fill:#dc2626'],
  ['.sewer-t', 'fill:#57534e'],
  ['.edited', 'fill:#2448c8'],
]

export const TECH_DIAGRAM_STYLE = RULES.map(
  ([selector, declarations]) =>
    `.${TECH_DIAGRAM_CLASS}${selector && ` ${selector}`}{${declarations}}`,
).join('')
