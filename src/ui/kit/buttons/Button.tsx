import type { ComponentProps } from 'react';
import { classNames } from '../base/classNames.ts';
import { useAfter } from '../base/useAfter.tsx';
import { KeyHint } from './KeyHint.tsx';

const CLASS = { next: 'raised next', raised: 'raised', outline: 'flat framed', text: 'flat', link: 'link' } as const;

export interface ButtonProps extends Omit<ComponentProps<'button'>, 'aria-pressed' | 'aria-busy'> {
  /**
   * `next` is the one green button of a screen, `raised` is for constant use, `outline` and `text` for occasional use, `link` for the
   * middle of a sentence.
   */
  readonly kind?: keyof typeof CLASS;
  /** 60, 48, 40 or 32 px high. */
  readonly size?: 'big' | 'till' | 'form' | 'row';
  /** For an action that deletes something for good. */
  readonly danger?: boolean;
  /** For a button that stays switched on. */
  readonly on?: boolean | undefined;
  readonly shortcut?: string | undefined;
  /** While busy, the button can't be pressed again; it keeps its width and the focus. */
  readonly busy?: boolean;
  /** The text while busy. */
  readonly busyText?: string | undefined;
}

export function Button({
  kind = 'raised',
  size = 'till',
  danger,
  on,
  shortcut,
  busy = false,
  busyText,
  className,
  onClick,
  children,
  ...rest
}: ButtonProps) {
  const atWork = useAfter(busy);
  const face = (
    <>
      {children}
      {shortcut && <KeyHint keys={shortcut} />}
    </>
  );
  return (
    <button
      type="button"
      aria-disabled={busy || undefined}
      {...rest}
      className={classNames(CLASS[kind], size !== 'till' && size, danger && 'danger', className)}
      aria-pressed={on}
      aria-busy={atWork || undefined}
      onClick={(event) => (busy ? event.preventDefault() : onClick?.(event))}
    >
      {busyText === undefined ? (
        face
      ) : (
        <span className="swap">
          <span aria-hidden={atWork}>{face}</span>
          <span aria-hidden={!atWork}>{busyText}</span>
        </span>
      )}
    </button>
  );
}
