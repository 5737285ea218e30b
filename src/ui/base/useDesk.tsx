import { useEffect, useState, useSyncExternalStore } from 'react';
import type { Desk } from './desk.ts';

/** Creates the desk once for the component and returns it with its state; every change of the state renders the component again. */
export function useDesk<State, Made extends Desk<State>>(make: () => Made & Desk<State>): readonly [Made, State] {
  const [desk] = useState(make);
  useEffect(() => desk.open?.(), [desk]);
  return [desk, useSyncExternalStore(desk.subscribe, desk.view)];
}
