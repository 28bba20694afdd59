export { ProjectFormScreen as default } from '../../../projects/project-form'
