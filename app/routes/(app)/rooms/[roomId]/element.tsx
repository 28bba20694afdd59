export { ElementScreen as default } from '../../../../room/element/element-screen'
