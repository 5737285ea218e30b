// A look that is tried out before it is saved: the preview follows every change at once, the server hears of it by a button. What failed to be
// saved stays as it was made. The server takes it whole, and somebody else may have changed it meanwhile: so only what was changed here is laid
// over what it is by then.

import type { Log } from '../../../../contracts/log.ts';
import { changedFields, laidOver } from '../../../base/changedFields.ts';
import { createView } from '../../../base/desk.ts';
import type { Outcome } from '../../../base/outcome/outcome.ts';
import { type Said, saidBy } from '../../../base/said.ts';

export interface DraftView<Look> {
  readonly saved: Look;
  readonly edited: Look;
  readonly isBusy: boolean;
  /** Of the last save, or what else was told. */
  readonly outcome: Outcome | null;
}

export interface DraftDeps<Look> {
  readonly first: Look;
  readonly read: () => Promise<Look>;
  readonly save: (look: Look) => Promise<Look>;
  /** Gives the standard look. */
  readonly reset: () => Promise<Look>;
  readonly savedText: Said;
  readonly resetText: Said;
  readonly log: Log;
}

/** Two looks are alike when they say the same in the same order. */
export const hasChanged = <Look>({ saved, edited }: Pick<DraftView<Look>, 'saved' | 'edited'>): boolean =>
  JSON.stringify(saved) !== JSON.stringify(edited);

export function createDraft<Look extends object>({ first, read, save, reset, savedText, resetText, log }: DraftDeps<Look>) {
  const { change, ...shown } = createView<DraftView<Look>>({ saved: first, edited: first, isBusy: false, outcome: null });
  const put = (look: Look) => change({ saved: look, edited: look });

  async function saveEdited(): Promise<Look> {
    const { saved, edited } = shown.view();
    return save(laidOver(edited, saved, await read()));
  }

  async function send(ask: () => Promise<Look>, text: Said): Promise<void> {
    if (shown.view().isBusy) return;
    const { edited: sent } = shown.view();
    change({ isBusy: true });
    try {
      const saved = await ask();
      change({ saved, edited: { ...saved, ...changedFields(sent, shown.view().edited) } }); // what was changed meanwhile stays
      change({ outcome: { isSaved: true, text } });
    } catch (error) {
      log('storeLook.notSaved', { error: String(error) });
      change({ outcome: { isSaved: false, text: saidBy(error, 'settings.failedUpdateSettings') } });
    } finally {
      change({ isBusy: false });
    }
  }

  return Object.freeze({
    ...shown,
    /** As the server has it. */
    put,
    edit: (part: Partial<Look>) => change({ edited: { ...shown.view().edited, ...part } }),
    undo: () => change({ edited: shown.view().saved }),
    save: () => send(saveEdited, savedText),
    reset: () => send(reset, resetText),
    /** Something else to tell in the same place. */
    tell: (isSaved: boolean, text: Said) => change({ outcome: { isSaved, text } }),
  });
}

export type Draft<Look extends object> = ReturnType<typeof createDraft<Look>>;
