export { BrigadesScreen as default } from '../../sign-in/brigades-screen'
