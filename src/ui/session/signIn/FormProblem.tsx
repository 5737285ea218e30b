import { TriangleAlert } from 'lucide-react';
import { useSaid } from '../../base/useSaid.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import type { Problem } from './problem.ts';

export function FormProblem({ problem }: { readonly problem: Problem | null }) {
  const say = useSaid();
  return problem && <ErrorAlert icon={<TriangleAlert />}>{say(problem.says)}</ErrorAlert>;
}
