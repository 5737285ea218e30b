import { Check } from 'lucide-react';
import type { CSSProperties } from 'react';

export interface StepsProps {
  readonly steps: readonly string[];
  /** The current step, counted from 0. */
  readonly current: number;
}

export interface ShareProps {
  /** The finished share of the work, from 0 to 1. */
  readonly share: number;
  /** The name of the work, for screen readers. */
  readonly label: string;
}

/** Shows the steps of a task, or how much of a long one is done. When nobody knows how long a task takes, use a busy button. */
export function ProgressLine(props: StepsProps | ShareProps) {
  return 'steps' in props ? <Steps {...props} /> : <Share {...props} />;
}

function Steps({ steps, current }: StepsProps) {
  return (
    <ol className="steps">
      {steps.map((step, at) => (
        <li key={step} className={at < current ? 'done' : undefined} aria-current={at === current ? 'step' : undefined}>
          <b>{at < current ? <Check /> : at + 1}</b>
          <span>{step}</span>
        </li>
      ))}
    </ol>
  );
}

function Share({ share, label }: ShareProps) {
  const percent = Math.round(Math.min(1, Math.max(0, share)) * 100);
  const at: CSSProperties & Record<'--at', string> = { '--at': `${percent}%` };
  return (
    <div className="progress" role="progressbar" aria-label={label} aria-valuenow={percent} style={at}>
      <i />
    </div>
  );
}
