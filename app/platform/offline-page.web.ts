// Lets the browser open the app without a network, as a master does who comes back to it in a cellar.
// Where it can't, the page still opens with one.

navigator.serviceWorker?.register('/offline.js').catch(() => {})
