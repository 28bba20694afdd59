// The phone's way to the service: its own port 8080 leads there, as with `adb reverse`.

const OWN_ADDRESS = 'http://127.0.0.1:8080'

export class PhoneNetwork {
  isOn = true
  readonly #service: string

  constructor(service: string) {
    this.#service = service
  }

  async fetch(address: string, init: RequestInit): Promise<Response> {
    if (!this.isOn) throw new Error('Unable to resolve host')
    return fetch(address.replace(OWN_ADDRESS, this.#service), init)
  }
}
