// No page can open a browser's settings.

export const canOpenAppSettings = false

export function openAppSettings(): void {}
