export { WallScreen as default } from '../../../../../room/wall/wall-screen'
