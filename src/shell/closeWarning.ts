// The question before the program closes while items wait for upload. Closing deletes nothing, so the question is only a
// reminder; an upload is offered only when it can work now.

import { ConnectivityState } from '../core/net/reachability.ts';

export interface ChoicePlan<Action extends string> {
  readonly message: string;
  readonly detail: string;
  readonly buttons: readonly string[];
  /** What Escape and the close button choose. */
  readonly cancelId: number;
  readonly defaultId: number;
  /** One for each button. */
  readonly actions: readonly Action[];
}

export interface WaitingItems {
  readonly unsent: unknown;
  readonly online: boolean;
  readonly pushEnabled: unknown;
  readonly connectivity?: unknown;
}

export type CloseAction = 'cancel' | 'upload' | 'close';

const KEPT = 'They are kept safe on this computer and upload the next time the app is open with internet. Nothing is deleted.';

/** Null when nothing waits. */
export function waitingMessage(unsent: unknown): string | null {
  const number = Number(unsent);
  if (!Number.isFinite(number) || number <= 0) return null;
  const count = Math.trunc(number);
  return count === 1 ? '1 item is waiting to upload.' : `${count} items are waiting to upload.`;
}

export function closeWarningPlan({ unsent, online, pushEnabled, connectivity }: WaitingItems): ChoicePlan<CloseAction> | null {
  const message = waitingMessage(unsent);
  if (message === null) return null;
  if (online === true && pushEnabled === true) {
    return {
      message,
      detail: KEPT,
      buttons: ['Cancel', 'Upload now', 'Close anyway'],
      defaultId: 1,
      cancelId: 0,
      actions: ['cancel', 'upload', 'close'],
    };
  }
  return {
    message,
    detail: `${reasonToWait(pushEnabled, connectivity)} ${KEPT}`,
    buttons: ['Cancel', 'Close anyway'],
    defaultId: 0,
    cancelId: 0,
    actions: ['cancel', 'close'],
  };
}

function reasonToWait(pushEnabled: unknown, connectivity: unknown): string {
  if (pushEnabled !== true) return 'Uploading is turned off on this computer.';
  if (connectivity === ConnectivityState.ServerUnreachable) return "The server can't be reached now.";
  return 'There is no internet now.';
}
