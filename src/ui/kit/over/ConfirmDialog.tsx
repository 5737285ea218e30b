import type { ReactNode } from 'react';
import { Button } from '../buttons/Button.tsx';
import { Dialog } from './Dialog.tsx';

export interface ConfirmDialogProps {
  readonly open: boolean;
  readonly title: ReactNode;
  /** Names the thing, and says what is lost. */
  readonly children: ReactNode;
  /** What will happen: "Discard", not "OK". */
  readonly confirm: string;
  readonly cancel: string;
  readonly onConfirm: () => void;
  readonly onClose: () => void;
  /** False for a question after which nothing is lost. */
  readonly danger?: boolean;
  readonly busy?: boolean;
  readonly busyText?: string;
  /** Why the action has failed; the dialog stays open. */
  readonly problem?: ReactNode;
}

/** Asks before something is lost for good. Actions that Undo can take back need no question. */
export function ConfirmDialog({
  open,
  title,
  children,
  confirm,
  cancel,
  onConfirm,
  onClose,
  danger = true,
  busy = false,
  busyText,
  problem,
}: ConfirmDialogProps) {
  const buttons = (
    <>
      <Button kind="outline" disabled={busy} onClick={onClose}>
        {cancel}
      </Button>
      <Button kind={danger ? 'raised' : 'next'} danger={danger} busy={busy} busyText={busyText} onClick={onConfirm}>
        {confirm}
      </Button>
    </>
  );
  return (
    <Dialog open={open} onClose={onClose} title={title} width="small" busy={busy} footer={buttons}>
      {problem}
      <p className="say">{children}</p>
    </Dialog>
  );
}
