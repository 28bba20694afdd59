// The views that React Native asks the phone for. Nothing is drawn: a journey reads what stands in
// them, and touches them as Android's accessibility does.

type Props = Record<string, unknown>

interface ViewNode {
  tag: number
  viewName: string
  props: Props
  /** React's own handle: events go to it. */
  handle: unknown
  children: ViewNode[]
}

export interface Point {
  x: number
  y: number
}

type Dispatch = (handle: unknown, event: string, payload: object) => void

const FRAME = { x: 0, y: 0, width: 411, height: 914 }
/** What scrolls, with the way it goes. */
const SCROLLERS = new Map<string, keyof Point>([
  ['RCTScrollView', 'y'],
  ['AndroidHorizontalScrollView', 'x'],
])
/** How far a finger goes before a scroller takes it. */
const SCROLL_START = 8
const INSETS = { top: 24, bottom: 48, left: 0, right: 0 }

/** How soon React draws what an event changes: before the next event, or when it finds the time. */
const PRIORITY = { default: 0, discrete: 1, continuous: 2, idle: 3 }

export class Views {
  #root: ViewNode[] = []
  #dispatch: Dispatch = () => {}
  #priority = PRIORITY.default
  /** The app keeps the finger from all scrollers until it lifts. */
  #isKept = false
  /** Views that know their size. */
  readonly #measured = new Set<number>()

  /** What React Native calls `nativeFabricUIManager`. */
  readonly manager = {
    registerEventHandler: (dispatch: Dispatch) => {
      this.#dispatch = (handle, event, payload) => {
        this.#priority = event === 'topTouchMove' ? PRIORITY.default : PRIORITY.discrete
        dispatch(handle, event, payload)
        this.#priority = PRIORITY.default
      }
    },
    createNode: (
      tag: number,
      viewName: string,
      _root: number,
      props: Props,
      handle: unknown,
    ): ViewNode => ({ tag, viewName, props: { ...props }, handle, children: [] }),
    cloneNode: (node: ViewNode): ViewNode => ({ ...node, children: [...node.children] }),
    cloneNodeWithNewChildren: (node: ViewNode, children: ViewNode[] = []): ViewNode => ({
      ...node,
      children: [...children],
    }),
    cloneNodeWithNewProps: (node: ViewNode, props: Props): ViewNode => ({
      ...node,
      props: changed(node.props, props),
    }),
    cloneNodeWithNewChildrenAndProps: (
      node: ViewNode,
      ...[first, second]: [Props] | [ViewNode[], Props]
    ): ViewNode =>
      second
        ? { ...node, props: changed(node.props, second), children: [...(first as ViewNode[])] }
        : { ...node, props: changed(node.props, first as Props), children: [] },
    createChildSet: (): ViewNode[] => [],
    appendChildToSet: (set: ViewNode[], child: ViewNode) => void set.push(child),
    appendChild: (parent: ViewNode, child: ViewNode): ViewNode => {
      parent.children.push(child)
      return parent
    },
    completeRoot: (_root: number, children: ViewNode[]) => {
      this.#root = children
      setImmediate(() => this.#layOut())
    },
    setIsJSResponder: (_: ViewNode, isResponder: boolean, keeps: boolean) => {
      this.#isKept = isResponder && keeps
    },
    measure: (_: ViewNode, tell: (...sizes: number[]) => void) =>
      setImmediate(tell, 0, 0, FRAME.width, FRAME.height, 0, 0),
    measureInWindow: (_: ViewNode, tell: (...sizes: number[]) => void) =>
      setImmediate(tell, 0, 0, FRAME.width, FRAME.height),
    unstable_getCurrentEventPriority: () => this.#priority,
    unstable_DefaultEventPriority: PRIORITY.default,
    unstable_DiscreteEventPriority: PRIORITY.discrete,
    unstable_ContinuousEventPriority: PRIORITY.continuous,
    unstable_IdleEventPriority: PRIORITY.idle,
  }

  /** Every text on the screen and on those below it, with plain spaces. */
  texts(): string[] {
    return [...descendants(this.#root)].flatMap(({ props }) =>
      typeof props.text === 'string' ? props.text.replaceAll('\u00a0', ' ') : [],
    )
  }

  /** Things of that name, as it would be read aloud; the upper screen's come last. */
  named(name: string | RegExp): ViewNode[] {
    const isMeant = (read: string) => (typeof name === 'string' ? read === name : name.test(read))
    return [...descendants(this.#root)].filter((node) => isThing(node) && isMeant(nameOf(node)))
  }

  press(node: ViewNode): void {
    this.#dispatch(node.handle, 'topClick', {})
  }

  type(node: ViewNode, text: string): void {
    this.#dispatch(node.handle, 'topChange', { text, eventCount: 1, target: node.tag })
  }

  /**
   * A finger goes down on the view, rests, moves and lifts, unless a scroller takes it on its way.
   * Points count from the view's corner.
   */
  async drag(
    { tag: target, handle }: ViewNode,
    from: Point,
    by: Point,
    rest: () => Promise<void>,
  ): Promise<void> {
    const send = (event: string, part: number, isDown = true) => {
      const [x, y] = [from.x + by.x * part, from.y + by.y * part]
      const place = { pageX: x, pageY: y, locationX: x, locationY: y }
      const touch = { ...place, identifier: 0, target, timestamp: performance.now() }
      const touches = isDown ? [touch] : []
      this.#dispatch(handle, event, { ...touch, touches, changedTouches: [touch] })
    }
    send('topTouchStart', 0)
    await rest()
    for (const part of [0.25, 0.5, 0.75, 1]) {
      if (this.#scrolls(target, { x: by.x * part, y: by.y * part })) {
        return send('topTouchCancel', part, false)
      }
      send('topTouchMove', part)
    }
    send('topTouchEnd', 1, false)
  }

  /** Whether something around the view scrolls with a finger that has gone so far. */
  #scrolls(tag: number, by: Point): boolean {
    return [...descendants(this.#root)].some(({ viewName, props, children }) => {
      const way = SCROLLERS.get(viewName)
      if (!way || this.#isKept || props.scrollEnabled === false) return false
      return (
        Math.abs(by[way]) > SCROLL_START && [...descendants(children)].some((n) => n.tag === tag)
      )
    })
  }

  #layOut(): void {
    for (const { tag, viewName, props, handle } of descendants(this.#root)) {
      if (this.#measured.has(tag)) continue
      this.#measured.add(tag)
      if (props.onLayout) this.#dispatch(handle, 'topLayout', { layout: FRAME })
      if (viewName === 'RNCSafeAreaProvider') {
        this.#dispatch(handle, 'topInsetsChange', { insets: INSETS, frame: FRAME })
      }
    }
  }
}

function changed(props: Props, changes: Props): Props {
  return { ...props, ...changes }
}

function* descendants(nodes: ViewNode[]): Generator<ViewNode> {
  for (const node of nodes) {
    yield node
    yield* descendants(node.children)
  }
}

function nameOf(node: ViewNode): string {
  const { accessibilityLabel } = node.props
  if (typeof accessibilityLabel === 'string') return accessibilityLabel
  return [...descendants(node.children)].map(({ props }) => props.text ?? '').join('')
}

function isThing({ viewName, props }: ViewNode): boolean {
  return viewName === 'AndroidTextInput' || Boolean(props.accessible || props.onClick)
}
