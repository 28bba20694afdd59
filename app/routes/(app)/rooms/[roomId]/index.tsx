export { RoomScreen as default } from '../../../../room/room-screen'
