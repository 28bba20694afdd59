// Where the app begins. What takes its time outside of JavaScript starts before the screens are loaded.

import './services'
import 'expo-router/entry'
