import type { HandoverState } from '../../../contracts/handover.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { Dialog } from '../../kit/over/Dialog.tsx';

export interface HandoverPanelProps {
  /** Null when the program around the page couldn't tell. */
  readonly state: HandoverState | null;
  /** Told when there is no state. */
  readonly unsent: number;
  /** The way is free; the reply is that of the sign-in or sign-out that had to wait. */
  readonly onDone: (reply: RouterReply) => void;
  readonly onClose: () => void;
}

/** The "Items not uploaded" dialog. */
export function HandoverPanel({ state, onClose }: HandoverPanelProps) {
  return (
    <Dialog open onClose={onClose} title={state?.title ?? ''} width="small">
      <p className="say">{state?.message}</p>
    </Dialog>
  );
}
