import { useEffect, useState, useSyncExternalStore } from 'react';
import type { Desk } from './desk.ts';

/** The desk that `make` made when the screen came, and what lies on it now. */
export function useDesk<State, Made extends Desk<State>>(make: () => Made & Desk<State>): readonly [Made, State] {
  const [desk] = useState(make);
  useEffect(() => desk.open?.(), [desk]);
  return [desk, useSyncExternalStore(desk.subscribe, desk.view)];
}
