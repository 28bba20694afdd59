// Pictures and fonts that the bundler turns into sources for `Image` and the font loader.

declare module '*.png' {
  const source: number
  export default source
}

declare module '*.ttf' {
  const source: number
  export default source
}
