import { useEffect, useEffectEvent } from 'react';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import type { Shown } from '../desk.ts';

/** A form says itself why it was not saved. Who has left it by then hears it by a toast. `wordsOf` gives none while nothing is wrong. */
export function useLateProblem<State>(desk: Shown<State>, wordsOf: (view: State) => string): void {
  const { showToast } = useToast();
  const problemNow = useEffectEvent(() => wordsOf(desk.view()));
  useEffect(
    () => () => {
      let told = problemNow();
      desk.subscribe(() => {
        const problem = problemNow();
        if (problem !== '' && problem !== told) showToast('error', problem);
        told = problem;
      });
    },
    [desk, showToast],
  );
}
