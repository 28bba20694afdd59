export { OnboardingScreen as default } from '../sign-in/onboarding-screen'
