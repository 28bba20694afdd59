export { CodeScreen as default } from '../../sign-in/code-screen'
