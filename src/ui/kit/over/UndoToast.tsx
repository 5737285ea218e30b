import { Button } from '../buttons/Button.tsx';
import { Toast, type ToastProps } from './Toast.tsx';
import { useCloseAfter } from './useCloseAfter.tsx';

const UNDO_MS = 8_000; // twice the time of other messages, because the user has to read it and decide

export interface UndoToastProps extends Pick<ToastProps, 'inPlace'> {
  /** The thing that can be restored. Another value restarts the time, also when its message is the same. */
  readonly of: unknown;
  /** "Dark chocolate 80 g removed" */
  readonly message: string;
  readonly undo: string;
  readonly onUndo: () => void;
  readonly onClose: () => void;
  readonly duration?: number;
}

/** Offers for a while to take back an action that was done at once. */
export function UndoToast({ of, message, undo, onUndo, onClose, duration = UNDO_MS, ...place }: UndoToastProps) {
  useCloseAfter(of, onClose, duration);
  return (
    <Toast className="undo" onClose={onClose} {...place}>
      <span>{message}</span>
      <Button kind="text" onClick={onUndo}>
        {undo}
      </Button>
    </Toast>
  );
}
