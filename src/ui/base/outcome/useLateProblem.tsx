import { useEffect, useEffectEvent } from 'react';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import type { Shown } from '../desk.ts';

/**
 * A form shows itself why it was not saved; when the user has left the form by then, a toast tells him. `wordsOf` returns an empty text
 * while there is no problem.
 */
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
