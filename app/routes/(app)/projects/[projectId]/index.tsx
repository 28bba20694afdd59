export { ProjectScreen as default } from '../../../../work/project/project-screen'
