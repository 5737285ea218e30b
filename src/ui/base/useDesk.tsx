import { useEffect, useState, useSyncExternalStore } from 'react';
import type { Desk } from './desk.ts';

/** The desk, made once for the component, and its state: each change of it draws the component again. */
export function useDesk<State, Made extends Desk<State>>(make: () => Made & Desk<State>): readonly [Made, State] {
  const [desk] = useState(make);
  useEffect(() => desk.open?.(), [desk]);
  return [desk, useSyncExternalStore(desk.subscribe, desk.view)];
}
