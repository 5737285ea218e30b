import { Minus, Plus } from 'lucide-react';
import { classNames } from '../base/classNames.ts';
import { useGroupNaming } from './fieldContext.tsx';

export interface QuantityInputProps {
  /** Needed outside of a field. */
  readonly label?: string;
  /** As it is shown: "2", "1.250". */
  readonly quantity: string;
  readonly unit?: string | undefined;
  /** The name for screen readers, since "−" alone isn't clear. */
  readonly lessLabel: string;
  readonly moreLabel: string;
  /** Undefined when the quantity can't go lower or higher. */
  readonly onLess: (() => void) | undefined;
  readonly onMore: (() => void) | undefined;
  /** Called by a click on the quantity, to open the keypad. */
  readonly onType?: (() => void) | undefined;
  /** For a line of the bill. */
  readonly small?: boolean;
}

export function QuantityInput({
  label,
  quantity,
  unit,
  lessLabel,
  moreLabel,
  onLess,
  onMore,
  onType,
  small,
}: QuantityInputProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own frame
    <div className={classNames('stepper', small && 'sm')} role="group" {...useGroupNaming(label)}>
      <button type="button" aria-label={lessLabel} aria-disabled={!onLess} onClick={onLess}>
        <Minus />
      </button>
      <button type="button" disabled={!onType} onClick={onType}>
        <span>
          {quantity}
          {unit && <small>{unit}</small>}
        </span>
      </button>
      <button type="button" aria-label={moreLabel} aria-disabled={!onMore} onClick={onMore}>
        <Plus />
      </button>
    </div>
  );
}
