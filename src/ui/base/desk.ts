// A desk is the state and the actions of a screen, without the page, so that a test can use them alone. `createView` holds the state and
// tells its listeners of every change; `useDesk` gives a component its desk.

export interface Shown<State> {
  view(): State;
  subscribe(changed: () => void): () => void;
}

export interface View<State> extends Shown<State> {
  change(part: Partial<State>): void;
}

export interface Desk<State> extends Shown<State> {
  /** Called when a screen shows the desk; the returned function is called when the screen goes. */
  open?(): () => void;
}

export function createView<State extends object>(first: State): View<State> {
  let state = Object.freeze({ ...first });
  const listeners = new Set<() => void>();
  return Object.freeze<View<State>>({
    view: () => state,
    subscribe(changed) {
      listeners.add(changed);
      return () => void listeners.delete(changed);
    },
    change(part) {
      state = Object.freeze({ ...state, ...part });
      for (const changed of listeners) changed();
    },
  });
}
