// React's scheduler, which is native on a phone: what is due first runs first, and React is to pause
// only for something more urgent. Between two tasks timers and answers have their turn, so that a
// screen which never settles can't hold up a journey's time limits.

/** May give its rest, which then waits in the same place. */
type Work = (isLate: boolean) => unknown

interface Task {
  work: Work | null
  priority: number
  dueAt: number
}

const PRIORITIES = {
  unstable_ImmediatePriority: 1,
  unstable_UserBlockingPriority: 2,
  unstable_NormalPriority: 3,
  unstable_LowPriority: 4,
  unstable_IdlePriority: 5,
}

/** How long work of each priority may wait; there is no priority 0. */
const PATIENCE_MS = [0, 0, 250, 5000, 10_000, 300_000]

export class Scheduler {
  /** How many tasks have run. */
  ran = 0
  readonly #isOn: () => boolean
  readonly #tasks: Task[] = []
  #current: Task | null = null

  constructor(isOn: () => boolean) {
    this.#isOn = isOn
  }

  /** What React Native calls `nativeRuntimeScheduler`. */
  readonly native = {
    ...PRIORITIES,
    unstable_now: () => performance.now(),
    unstable_requestPaint: () => {},
    unstable_shouldYield: () => this.#tasks.length > 0 && this.#tasks[0] !== this.#current,
    unstable_getCurrentPriorityLevel: () =>
      this.#current?.priority ?? PRIORITIES.unstable_NormalPriority,

    unstable_scheduleCallback: (priority: number, work: Work): Task => {
      const task = { work, priority, dueAt: performance.now() + (PATIENCE_MS[priority] ?? 0) }
      if (this.#tasks.length === 0) setImmediate(() => this.#runNext())
      const after = this.#tasks.findIndex(({ dueAt }) => dueAt > task.dueAt)
      this.#tasks.splice(after < 0 ? this.#tasks.length : after, 0, task)
      return task
    },

    unstable_cancelCallback: (task: Task): void => {
      task.work = null
    },
  }

  #runNext(): void {
    const task = this.#tasks[0]
    if (!task || !this.#isOn()) return

    const { work } = task
    task.work = null
    this.#current = task
    this.ran += 1
    try {
      const rest = work?.(task.dueAt <= performance.now())
      if (typeof rest === 'function') task.work = rest as Work
    } finally {
      this.#current = null
      if (!task.work) this.#tasks.splice(this.#tasks.indexOf(task), 1)
      if (this.#tasks.length > 0) setImmediate(() => this.#runNext())
    }
  }
}
