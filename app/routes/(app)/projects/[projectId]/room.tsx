export { RoomFormScreen as default } from '../../../../projects/room-form'
