import { Button } from '../buttons/Button.tsx';
import { Toast, type ToastProps } from './Toast.tsx';
import { useCloseAfter } from './useCloseAfter.tsx';

const UNDO_MS = 8_000; // twice a message's time: it has to be read and decided on

export interface UndoToastProps extends Pick<ToastProps, 'inPlace'> {
  /** What can be brought back. Another one starts the time anew, also when it reads the same. */
  readonly of: unknown;
  /** "Dark chocolate 80 g removed" */
  readonly message: string;
  readonly undo: string;
  readonly onUndo: () => void;
  readonly onClose: () => void;
  readonly duration?: number;
}

/** What was done at once can be taken back for a while. */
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
