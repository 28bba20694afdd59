// The service that the phone talks to is set when the app is built. Without a setting it is the
// local service of this project, on a computer that `adb reverse tcp:8080 tcp:8080` joins.

export const SERVICE_ADDRESS =
  process.env.EXPO_PUBLIC_SERVICE_ADDRESS || 'http://127.0.0.1:8080/api'
