// The phases of a renovation: which stages of work go on side by side, in their order.

import type { WorkStage } from '../records/norms.ts'

export interface PhaseStages {
  title: string
  stages: readonly [WorkStage, ...WorkStage[]]
}

/** Stages that go on side by side; a phase is known by its first one. */
export const TIMELINE_PHASES: readonly PhaseStages[] = [
  { title: 'Демонтаж', stages: ['demolition'] },
  { title: 'Черновые: электрика и сантехника', stages: ['rough'] },
  { title: 'Стены и стяжка', stages: ['walls', 'screed'] },
  { title: 'Плитка и отделка', stages: ['tile', 'finish'] },
  { title: 'Полы', stages: ['floor'] },
  { title: 'Чистовой монтаж', stages: ['install'] },
  { title: 'Прочее', stages: ['other'] },
]
