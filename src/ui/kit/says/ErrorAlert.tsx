import { Check, CircleAlert, Info, TriangleAlert } from 'lucide-react';
import type { ReactElement, ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { CloseButton } from '../buttons/CloseButton.tsx';

const KINDS = {
  error: { look: undefined, icon: <CircleAlert /> },
  warning: { look: 'warn', icon: <TriangleAlert /> },
  info: { look: 'info', icon: <Info /> },
  done: { look: 'good', icon: <Check /> },
};

export interface ErrorAlertProps {
  readonly kind?: keyof typeof KINDS;
  readonly icon?: ReactElement;
  /** All reasons at once, a line each. */
  readonly children: ReactNode;
  readonly onClose?: (() => void) | undefined;
}

/** Says above a form why it was refused. Errors of a single field are shown at that field. */
export function ErrorAlert({ kind = 'error', icon, children, onClose }: ErrorAlertProps) {
  const { look, icon: usual } = KINDS[kind];
  return (
    <div className={classNames('alert', look)} role={kind === 'error' || kind === 'warning' ? 'alert' : 'status'}>
      {icon ?? usual}
      <span>{children}</span>
      {onClose && <CloseButton onClick={onClose} />}
    </div>
  );
}
