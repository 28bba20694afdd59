export { LoginScreen as default } from '../../sign-in/phone-screen'
