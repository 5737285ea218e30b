import { CircleAlert, Info, TriangleAlert } from 'lucide-react';
import type { ReactElement, ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';

const KINDS = {
  warning: { look: undefined, icon: <TriangleAlert /> },
  info: { look: 'info', icon: <Info /> },
  error: { look: 'bad', icon: <CircleAlert /> },
};

export interface BannerProps {
  readonly kind?: keyof typeof KINDS;
  readonly icon?: ReactElement;
  readonly children: ReactNode;
  /** A single button that helps with the state. */
  readonly action?: ReactElement;
}

/** Shows a state of the whole page, as long as it lasts. */
export function Banner({ kind = 'warning', icon, children, action }: BannerProps) {
  const { look, icon: usual } = KINDS[kind];
  return (
    <div className={classNames('banner', look)} role="status">
      {icon ?? usual}
      <span className="grow">{children}</span>
      {action}
    </div>
  );
}
