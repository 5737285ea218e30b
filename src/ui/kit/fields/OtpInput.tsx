// The boxes of a one-time code. They take a code from the fingers, from a message, and give the focus where the next digit belongs.

import { type ClipboardEvent, type KeyboardEvent, useEffect, useRef } from 'react';
import { classNames } from '../base/classNames.ts';
import { useGroupNaming, useInputNaming } from './fieldContext.tsx';
import { type CodeBoxes, type CodeChange, pastedCode, typedInBox } from './typing/codeBoxes.ts';

export interface OtpInputProps {
  /** `emptyBoxes(4)` at first. Whoever sets them anew (the code was wrong) brings the focus back to the first box. */
  readonly boxes: CodeBoxes;
  readonly onChange: (boxes: CodeBoxes) => void;
  /** The last digit was typed and none is missing. */
  readonly onComplete?: (code: string) => void;
  /** Read out with the number of the box. */
  readonly label: string;
  readonly disabled?: boolean;
  readonly autoFocus?: boolean;
}

const SEEN_MS = 100; // the last digit is seen before the boxes go dead

export function OtpInput({ boxes, onChange, onComplete, label, disabled = false, autoFocus = false }: OtpInputProps) {
  const { id, ...naming } = useInputNaming();
  const group = useRef<HTMLDivElement>(null);
  const own = useRef(boxes); // what was last typed here; anything else comes from the owner
  const emptied = useRef(autoFocus); // by the owner, and the first box has yet to get the focus
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const focus = (at: number) => group.current?.querySelectorAll('input')[at]?.focus();

  useEffect(() => () => clearTimeout(timer.current), []);
  useEffect(() => {
    if (boxes !== own.current) {
      own.current = boxes;
      emptied.current = boxes.every((digit) => digit === '');
    }
    if (!emptied.current || disabled) return;
    emptied.current = false;
    group.current?.querySelector('input')?.focus();
  }, [boxes, disabled]);

  const take = (change: CodeChange | null) => {
    if (!change) return;
    own.current = change.boxes;
    onChange(change.boxes);
    if (change.focus !== null) focus(change.focus);
    clearTimeout(timer.current);
    if (change.complete) timer.current = setTimeout(() => onComplete?.(change.boxes.join('')), SEEN_MS);
  };
  const paste = (event: ClipboardEvent) => {
    event.preventDefault();
    take(pastedCode(boxes, event.clipboardData.getData('text')));
  };
  const back = (event: KeyboardEvent, at: number) => {
    if (event.key !== 'Backspace' || boxes[at] !== '' || at === 0) return;
    event.preventDefault(); // the digit before stays until the next press
    focus(at - 1);
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own frame
    <div className="otp" role="group" ref={group} {...useGroupNaming(undefined)}>
      {boxes.map((digit, at) => (
        <input
          // biome-ignore lint/suspicious/noArrayIndexKey: a box is its place
          key={at}
          {...naming}
          id={at === 0 ? id : undefined}
          className={classNames('otp-box', digit && 'filled')}
          aria-label={`${label} ${at + 1}`}
          inputMode="numeric"
          autoComplete={at === 0 ? 'one-time-code' : 'off'}
          disabled={disabled}
          value={digit}
          onChange={(event) => take(typedInBox(boxes, at, event.target.value))}
          onPaste={at === 0 ? paste : undefined}
          onKeyDown={(event) => back(event, at)}
          onFocus={(event) => event.target.select()}
        />
      ))}
    </div>
  );
}
