import { X } from 'lucide-react';
import type { ComponentProps } from 'react';
import { classNames } from '../base/classNames.ts';

export interface CloseButtonProps extends Omit<ComponentProps<'button'>, 'children'> {
  /** The sign itself serves as the name in every language; pass "Clear" or "Remove" for a button that does that. */
  readonly label?: string | undefined;
}

/** The × that closes, clears or removes something. */
export function CloseButton({ label = '×', className, ...rest }: CloseButtonProps) {
  return (
    <button type="button" aria-label={label} {...rest} className={classNames('x', className)}>
      <X />
    </button>
  );
}
