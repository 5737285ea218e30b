// Shows what waits on this computer to be uploaded. It floats over every screen; the parent component decides where.

import { CloudAlert, CloudCheck, CloudUpload } from 'lucide-react';
import type { CSSProperties, ReactNode, Ref } from 'react';
import { classNames } from '../base/classNames.ts';
import { Tooltip } from '../buttons/Tooltip.tsx';

const SIGNS = { amber: <CloudUpload />, red: <CloudAlert />, green: <CloudCheck /> };

export interface StatusStripProps {
  /** Amber: waits and needs nobody. Red: needs somebody. Green: done. */
  readonly tone: keyof typeof SIGNS;
  readonly text: string;
  /** A smaller second line. */
  readonly note?: ReactNode;
  /** The name of the action, underlined after the text. */
  readonly action?: string | undefined;
  readonly onClick?: (() => void) | undefined;
  /** A round sign with the text in its tooltip. It is never disabled, because a disabled button shows no tooltip. */
  readonly round?: boolean;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly ref?: Ref<HTMLDivElement>;
}

export function StatusStrip({ tone, text, note, action, onClick, round = false, className, style, ref }: StatusStripProps) {
  const face = (
    <>
      {SIGNS[tone]}
      {!round && (
        <span>
          {text} {action && <u>{action}</u>}
          {note && <small>{note}</small>}
        </span>
      )}
    </>
  );
  const strip = (
    <button type="button" disabled={!onClick && !round} onClick={onClick} aria-label={round ? text : undefined}>
      {face}
    </button>
  );
  return (
    <div
      ref={ref}
      className={classNames('offline-banner', round && 'round', className)}
      data-uncovered="whole"
      data-tone={tone}
      style={style}
      role={tone === 'red' ? 'alert' : 'status'}
    >
      {round ? <Tooltip text={text}>{strip}</Tooltip> : strip}
    </div>
  );
}
