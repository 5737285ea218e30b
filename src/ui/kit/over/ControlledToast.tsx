import { MessageToast, type ToastRecord } from './Toast.tsx';
import { useCloseAfter } from './useCloseAfter.tsx';

export const TOAST_MS = 4_000;

export interface ControlledToastProps {
  /** Null while nothing is shown. */
  readonly toast: ToastRecord | null;
  /** By its × and when the time is up. */
  readonly onClose: () => void;
  readonly duration?: number;
}

/** A toast that belongs to one screen. */
export function ControlledToast({ toast, onClose, duration = TOAST_MS }: ControlledToastProps) {
  useCloseAfter(toast, onClose, duration);
  return toast && <MessageToast toast={toast} onClose={onClose} />;
}
