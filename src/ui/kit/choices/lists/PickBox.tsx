import { ChevronDown, ChevronUp, CircleAlert } from 'lucide-react';
import { type KeyboardEvent, type ReactNode, useRef } from 'react';
import { classNames } from '../../base/classNames.ts';
import { CloseButton } from '../../buttons/CloseButton.tsx';
import type { FieldSize } from '../../fields/FieldBox.tsx';
import { useButtonNaming, useField } from '../../fields/fieldContext.tsx';
import { Drop } from './Drop.tsx';

export interface PickBoxProps {
  readonly open: boolean;
  readonly onOpen: (open: boolean) => void;
  /** Before the value; without an icon, an arrow stands at the end. */
  readonly icon?: ReactNode;
  /** The chosen value; null shows the placeholder. */
  readonly chosen: ReactNode;
  readonly placeholder: string;
  /** Shows a × while something is chosen. */
  readonly onClear?: (() => void) | undefined;
  readonly clearLabel?: string | undefined;
  readonly label?: string | undefined;
  readonly size?: FieldSize | undefined;
  readonly disabled?: boolean | undefined;
  readonly error?: boolean | undefined;
  readonly dropClass?: string;
  readonly children: ReactNode;
}

/** A field whose value is chosen: closed, it shows the value; open, the choice is shown below it. */
export function PickBox({
  open,
  onOpen,
  icon,
  chosen,
  placeholder,
  onClear,
  clearLabel,
  label,
  size = 'form',
  disabled = false,
  error,
  dropClass,
  children,
}: PickBoxProps) {
  const button = useRef<HTMLButtonElement>(null);
  const saysLabel = chosen === null && placeholder === label;
  const naming = useButtonNaming(saysLabel ? undefined : label);
  const field = useField();

  const byArrow = (event: KeyboardEvent) => {
    if (open || (event.key !== 'ArrowDown' && event.key !== 'ArrowUp')) return;
    event.preventDefault();
    onOpen(true);
  };
  const clear = () => {
    button.current?.focus(); // before the × disappears and loses the focus
    onClear?.();
  };
  const trigger = (
    <button type="button" className="pick" ref={button} disabled={disabled} onKeyDown={byArrow} {...naming.button}>
      {icon}
      <span className={classNames('val cut', chosen === null && 'muted')} id={naming.valueId}>
        {chosen ?? placeholder}
      </span>
    </button>
  );
  return (
    <div className={classNames('field', size !== 'till' && size, (error || field?.wrong) && 'error')} data-uncovered="whole">
      <Drop open={open} onOpen={onOpen} trigger={trigger} label={label} className={dropClass}>
        {children}
      </Drop>
      {onClear && chosen !== null && !disabled && <CloseButton label={clearLabel} onClick={clear} />}
      {field?.sign && <CircleAlert className="bad" />}
      {!icon && (open ? <ChevronUp /> : <ChevronDown />)}
    </div>
  );
}
