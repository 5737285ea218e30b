import { TriangleAlert } from 'lucide-react';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { Problem } from './problem.ts';

export function FormProblem({ problem }: { readonly problem: Problem | null }) {
  const { t } = useLanguage();
  if (!problem) return null;
  const { says } = problem;
  return <ErrorAlert icon={<TriangleAlert />}>{typeof says === 'string' ? says : t(says.key, says.values)}</ErrorAlert>;
}
