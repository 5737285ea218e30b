import type { ReactElement } from 'react';
import { Button, type ButtonProps } from './Button.tsx';
import { Tooltip } from './Tooltip.tsx';

export interface IconButtonProps extends Omit<ButtonProps, 'children' | 'busyText' | 'kind'> {
  /** What the button does, for screen readers and the tooltip. */
  readonly label: string;
  readonly kind?: 'text' | 'outline' | 'raised';
  readonly children: ReactElement;
}

export function IconButton({ label, shortcut, kind = 'text', children, ...rest }: IconButtonProps) {
  return (
    <Tooltip text={label} shortcut={shortcut}>
      <Button {...rest} kind={kind} aria-label={label}>
        {children}
      </Button>
    </Tooltip>
  );
}
