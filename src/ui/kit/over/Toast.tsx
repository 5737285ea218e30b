// One toast as it looks. Who shows it, and for how long, is decided by ToastProvider, ControlledToast and UndoToast.

import { Check, Info, X } from 'lucide-react';
import { type FocusEvent, type ReactNode, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { classNames } from '../base/classNames.ts';
import { useToastCorner } from '../base/layers.tsx';
import { CloseButton } from '../buttons/CloseButton.tsx';

export interface ToastRecord {
  /** "success", "error", "info"; any other is drawn like "info" under its own name. */
  readonly type: string;
  readonly message: string;
}

export interface ToastProps {
  readonly className: string;
  readonly children: ReactNode;
  readonly onClose: () => void;
  /** Where its owner stands, and not in the corner: there it would lie for a long time over what is worked with. */
  readonly inPlace?: boolean;
}

export function Toast({ className, children, onClose, inPlace = false }: ToastProps) {
  const corner = useToastCorner();
  const toast = useRef<HTMLDivElement>(null);
  const cameFrom = useRef<EventTarget | null>(null); // null while the focus was never in here

  // Whoever came here with the keyboard is taken back when it goes.
  useLayoutEffect(() => {
    const shown = toast.current;
    return () => {
      if (shown?.contains(document.activeElement) && cameFrom.current instanceof HTMLElement) cameFrom.current.focus();
    };
  }, []);
  const noteFocus = ({ relatedTarget }: FocusEvent) => {
    if (!toast.current?.contains(relatedTarget)) cameFrom.current = relatedTarget;
  };

  // A press takes no focus away: a scanner types on into the search field.
  const body = (
    <div
      ref={toast}
      role="status"
      className={classNames('toast', className)}
      onFocus={noteFocus}
      onMouseDown={(event) => event.preventDefault()}
    >
      {children}
      <CloseButton onClick={onClose} />
    </div>
  );
  return inPlace ? body : corner && createPortal(body, corner);
}

const SIGNS = new Map([
  ['success', { sign: '✓', icon: <Check /> }],
  ['error', { sign: '✕', icon: <X /> }],
]);
const INFO = { sign: 'ℹ', icon: <Info /> };

export function MessageToast({ toast, onClose }: { readonly toast: ToastRecord; readonly onClose: () => void }) {
  const { sign, icon } = SIGNS.get(toast.type) ?? INFO;
  return (
    <Toast className={`toast-${toast.type}`} onClose={onClose}>
      <i>
        <span className="tx">{sign}</span>
        {icon}
      </i>
      <span>{toast.message}</span>
    </Toast>
  );
}
