// A browser talks to the address from which it got the app.

export const SERVICE_ADDRESS = `${window.location.origin}/api`
