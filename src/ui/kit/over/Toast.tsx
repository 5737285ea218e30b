// The look of a toast. ToastProvider, ControlledToast and UndoToast decide when and how long it is shown.

import { Check, Info, X } from 'lucide-react';
import { type FocusEvent, type ReactNode, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { classNames } from '../base/classNames.ts';
import { useToastCorner } from '../base/layers.tsx';
import { CloseButton } from '../buttons/CloseButton.tsx';

export interface ToastRecord {
  /** "success", "error" or "info"; any other type looks like "info" but keeps its own class name. */
  readonly type: string;
  readonly message: string;
}

export interface ToastProps {
  readonly className: string;
  readonly children: ReactNode;
  readonly onClose: () => void;
  /** Shows the toast where it is rendered instead of in the corner, where it would cover the controls for a long time. */
  readonly inPlace?: boolean;
}

export function Toast({ className, children, onClose, inPlace = false }: ToastProps) {
  const corner = useToastCorner();
  const toast = useRef<HTMLDivElement>(null);
  const cameFrom = useRef<EventTarget | null>(null); // null while the focus was never in here

  // When the toast goes while it has the focus, the focus returns to where it came from.
  useLayoutEffect(() => {
    const shown = toast.current;
    return () => {
      if (shown?.contains(document.activeElement) && cameFrom.current instanceof HTMLElement) cameFrom.current.focus();
    };
  }, []);
  const noteFocus = ({ relatedTarget }: FocusEvent) => {
    if (!toast.current?.contains(relatedTarget)) cameFrom.current = relatedTarget;
  };

  // A click on the toast doesn't take the focus, so that a scanner goes on typing into the search field.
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
