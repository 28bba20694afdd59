// The bundler gives the address of a WebAssembly file.

declare module '*.wasm' {
  const address: string
  export default address
}
