// What can be done about items that have not uploaded and stand in the way of a sign-in, a sign-out or a switch. All of it is the data
// worker's work; this desk only asks for it, one thing at a time, and deletes nothing.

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
  /** Asked whether the items shall really go. */
  readonly confirming: boolean;
  readonly working: boolean;
  /** What came of the last action: words of whoever answered, or one of ours; null when there is nothing to tell. */
  readonly note: { readonly word: 'exported'; readonly file: string } | { readonly word: 'exportFailed' } | string | null;
}

/** The reply with which it goes on; `gone` when what had to wait is forgotten by now; null when the dialog stays. */
export type Outcome = RouterReply | 'gone' | null;

export interface HandoverDesk extends Desk<HandoverView> {
  take(state: HandoverState | null): void;
  /** Items have uploaded by themselves, or another one waits: at 0 it goes on as after an upload. */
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
  let isOver = false; // what had to wait goes on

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

  /** A sign-in is forgotten with the choice; a sign-out or a change of the shop is begun anew. */
  const isClear = () => status.unsentCount() === 0 && shown.view().state?.reason !== HandoverReason.AccountSwitch;

  /** What is left to choose after an upload that did not clear the way. */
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
        .catch(() => null); // then it tells the last one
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
        .catch(() => undefined), // left open, it closes by itself after a while
  });
}
