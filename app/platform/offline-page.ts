// An installed app has its own files. See the browser's half.
export {}
