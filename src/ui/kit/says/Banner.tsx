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
  /** One button that helps. */
  readonly action?: ReactElement;
}

/** A state that the whole page is in, for as long as it is. */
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
