import { Delete } from 'lucide-react';
import type { CSSProperties, ReactNode } from 'react';
import { widthInEm } from '../base/widthInEm.ts';
import type { KeypadKey } from './typing/keypadText.ts';

export interface KeypadProps {
  readonly onKey: (key: KeypadKey) => void;
  /** The button at the start of the last row; nothing stands there when only digits are asked for. */
  readonly corner?: '.' | 'clear';
  /** The typed text above the buttons. Left out for a PIN, which must not be visible. */
  readonly shown?: { readonly text: string; readonly before?: string; readonly unit?: string };
  /** The name of the button that deletes the last digit, for screen readers. */
  readonly backLabel: string;
  readonly clearLabel?: string;
  readonly disabled?: boolean;
  /** True while nothing is typed. */
  readonly empty?: boolean;
  /** False when the screen handles the keyboard itself, so that Tab skips the pad. */
  readonly tabbable?: boolean;
  /** Suggested amounts, between the typed text and the buttons. */
  readonly children?: ReactNode;
}

// The same values as in the style.
const BESIDE_SIZE = 0.5;
const BESIDE_GAP_EM = 0.25;
const DIGITS = ['1', '2', '3', '4', '5', '6', '7', '8', '9'] as const;

export function Keypad({
  onKey,
  corner,
  shown,
  backLabel,
  clearLabel,
  disabled = false,
  empty = false,
  tabbable = true,
  children,
}: KeypadProps) {
  const key = (name: KeypadKey, off = disabled) => ({
    type: 'button' as const,
    className: 'raised',
    disabled: off,
    tabIndex: tabbable ? undefined : -1,
    onClick: () => onKey(name),
  });
  return (
    <div className="pad">
      {shown && <Shown {...shown} />}
      {children}
      <div className="keypad">
        {DIGITS.map((digit) => (
          <button key={digit} {...key(digit)}>
            {digit}
          </button>
        ))}
        {corner === '.' && <button {...key('.')}>.</button>}
        {corner === 'clear' && (
          <button {...key('clear')} aria-label={clearLabel}>
            C
          </button>
        )}
        {!corner && <span />}
        <button {...key('0')}>0</button>
        <button {...key('back', disabled || empty)} aria-label={backLabel}>
          <Delete />
        </button>
      </div>
    </div>
  );
}

function Shown({ text, before, unit }: NonNullable<KeypadProps['shown']>) {
  const beside = [before, unit].filter((word) => word !== undefined);
  const width = widthInEm(text) + beside.reduce((sum, word) => sum + BESIDE_GAP_EM + BESIDE_SIZE * widthInEm(word), 0);
  const room: CSSProperties & Record<'--em', number> = { '--em': width };
  return (
    <output className="shown" style={room}>
      <span>
        {before && <small>{before}</small>}
        {text}
        {unit && <small>{unit}</small>}
      </span>
    </output>
  );
}
