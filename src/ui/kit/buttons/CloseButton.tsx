import { X } from 'lucide-react';
import type { ComponentProps } from 'react';
import { classNames } from '../base/classNames.ts';

export interface CloseButtonProps extends Omit<ComponentProps<'button'>, 'children'> {
  /** The sign itself is the name in every language; "Clear" or "Remove" where it does that. */
  readonly label?: string | undefined;
}

/** The × of whatever can be closed, cleared or taken off. */
export function CloseButton({ label = '×', className, ...rest }: CloseButtonProps) {
  return (
    <button type="button" aria-label={label} {...rest} className={classNames('x', className)}>
      <X />
    </button>
  );
}
