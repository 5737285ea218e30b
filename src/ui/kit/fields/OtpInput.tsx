// The boxes of a one-time code. They accept typed digits and a pasted code, and move the focus to the next box.

import { type ClipboardEvent, type KeyboardEvent, useEffect, useRef } from 'react';
import { classNames } from '../base/classNames.ts';
import { useGroupNaming, useInputNaming } from './fieldContext.tsx';
import { type CodeBoxes, type CodeChange, pastedCode, typedInBox } from './typing/codeBoxes.ts';

export interface OtpInputProps {
  /** `emptyBoxes(4)` at first. When the parent component empties them because the code was wrong, the focus returns to the first box. */
  readonly boxes: CodeBoxes;
  readonly onChange: (boxes: CodeBoxes) => void;
  /** Called when the last digit was typed and all boxes are filled. */
  readonly onComplete?: (code: string) => void;
  /** Read out with the number of the box. */
  readonly label: string;
  readonly disabled?: boolean;
  readonly autoFocus?: boolean;
}

const SEEN_MS = 100; // keeps the last digit visible for a moment before the boxes are disabled

export function OtpInput({ boxes, onChange, onComplete, label, disabled = false, autoFocus = false }: OtpInputProps) {
  const { id, ...naming } = useInputNaming();
  const group = useRef<HTMLDivElement>(null);
  const own = useRef(boxes); // the boxes as last typed here; any other value comes from the parent
  const emptied = useRef(autoFocus); // true when the parent has emptied the boxes and the first one has to get the focus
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
    event.preventDefault(); // the previous digit stays until the key is pressed again
    focus(at - 1);
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own frame
    <div className="otp" role="group" ref={group} {...useGroupNaming(undefined)}>
      {boxes.map((digit, at) => (
        <input
          // biome-ignore lint/suspicious/noArrayIndexKey: a box is defined by its position alone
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
