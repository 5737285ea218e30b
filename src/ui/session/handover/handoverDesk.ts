// The actions for items that were not uploaded and block a sign-in, a sign-out or a switch of shops. The data worker does all of them; this
// desk sends one request at a time and deletes nothing itself.

import type { HandoverBridge } from '../../../contracts/desktopBridge.ts';
import { HandoverReason, type HandoverState } from '../../../contracts/handover.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { SyncStatusStore } from '../../base/status/syncStatusStore.ts';
import { handoverIn, isAllUploaded } from './handoverIn.ts';

export interface HandoverDeps {
  /** Null outside the desktop application. */
  readonly bridge: () => { readonly handover: HandoverBridge } | null;
  readonly status: Pick<SyncStatusStore, 'syncNow' | 'unsentCount'>;
}

export interface HandoverView {
  readonly state: HandoverState | null;
  /** True while the user is asked whether the items should really be deleted. */
  readonly confirming: boolean;
  readonly working: boolean;
  /** The result of the last action, as a text from the reply or one of our own; null when there is nothing to say. */
  readonly note: { readonly word: 'exported'; readonly file: string } | { readonly word: 'exportFailed' } | string | null;
}

/** The reply with which the waiting action goes on; `gone` when that action was given up meanwhile; null when the dialog stays open. */
export type Outcome = RouterReply | 'gone' | null;

export interface HandoverDesk extends Desk<HandoverView> {
  take(state: HandoverState | null): void;
  /**
   * Called when the number of waiting items has changed, because some were uploaded or added. At 0 the waiting action goes on, as after an
   * upload.
   */
  follow(left: number): Promise<Outcome>;
  upload(): Promise<Outcome>;
  exportCopy(): Promise<void>;
  confirm(confirming: boolean): void;
  discard(): Promise<Outcome>;
  cancel(): void;
}

const NO_HANDOVER = 'NO_HANDOVER';
const COPY_FAILED: HandoverView['note'] = Object.freeze({ word: 'exportFailed' });

export function createHandoverDesk({ bridge, status }: HandoverDeps, first: HandoverState | null): HandoverDesk {
  const { change, ...shown } = createView<HandoverView>({ state: first, confirming: false, working: false, note: null });
  const handover = () => bridge()?.handover ?? null;
  let counted = status.unsentCount();
  let isOver = false; // true once the waiting action goes on

  async function work<T>(act: (till: HandoverBridge) => Promise<T>): Promise<T | null> {
    const till = handover();
    if (!till || shown.view().working) return null;
    change({ working: true, note: null });
    try {
      return await act(till);
    } catch {
      change({ note: COPY_FAILED });
      return null;
    } finally {
      change({ working: false });
    }
  }

  /**
   * True when nothing blocks the action any more. A sign-out or a switch of shops can then be started again; a sign-in was given up
   * together with the choice.
   */
  const isClear = () => status.unsentCount() === 0 && shown.view().state?.reason !== HandoverReason.AccountSwitch;

  /** Shows the choices that are left after an upload that did not clear everything. */
  function stay(reply: RouterReply): Outcome {
    const state = handoverIn(reply.ok ? reply.data : reply.error.data);
    if (state) change({ state });
    else if (!reply.ok && reply.error.code === NO_HANDOVER) return isClear() ? { ok: true, data: null } : 'gone';
    else if (!reply.ok) change({ note: reply.error.message });
    return null;
  }

  function goOn(outcome: Outcome): Outcome {
    isOver ||= outcome !== null;
    return outcome;
  }

  function upload(): Promise<Outcome> {
    if (!handover()) status.syncNow();
    return work(async (till) => {
      const reply = await till.upload();
      return goOn(isAllUploaded(reply) ? reply : stay(reply));
    });
  }

  return Object.freeze<HandoverDesk>({
    ...shown,
    take: (state) => change({ state }),
    async follow(left) {
      if (isOver || shown.view().working || left === counted) return null;
      counted = left;
      if (left === 0) return upload();
      const state = await handover()
        ?.state()
        .catch(() => null); // the last known state stays
      if (state && !isOver) change({ state });
      return null;
    },
    upload,
    async exportCopy() {
      await work(async (till) => {
        const { saved, fileName, cancelled } = await till.exportCopy();
        if (saved && fileName) change({ note: { word: 'exported', file: fileName } });
        else if (!saved && !cancelled) change({ note: COPY_FAILED });
      });
    },
    confirm: (confirming) => change({ confirming }),
    async discard() {
      const outcome = await work(async (till): Promise<Outcome> => {
        const { ok, next, cancelled } = await till.discard();
        if (ok) return goOn(next ?? { ok: true, data: null });
        if (!cancelled) change({ note: COPY_FAILED });
        return null;
      });
      change({ confirming: false });
      return outcome;
    },
    cancel: () =>
      void handover()
        ?.cancel()
        .catch(() => undefined), // the data worker ends it by itself after a while
  });
}
