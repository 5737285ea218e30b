import type { Said } from '../../../base/said.ts';
import { useSaid } from '../../../base/useSaid.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import type { ReportDesk } from './reportDesk.ts';

/** Why there are no figures, or no file. */
export function ReportProblem({ desk, problem }: { readonly desk: ReportDesk; readonly problem: Said | null }) {
  const say = useSaid();
  return problem && <ErrorAlert onClose={desk.clearPageProblem}>{say(problem)}</ErrorAlert>;
}
