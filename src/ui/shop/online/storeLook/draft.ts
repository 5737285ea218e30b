// A design that is tried out before it is saved: the preview shows every change at once, the server gets it at the press of a button. Changes
// that could not be saved stay. The server takes only the whole design, which somebody else may have changed meanwhile, so only the fields
// changed here are laid over its latest version.

import type { Log } from '../../../../contracts/log.ts';
import { changedFields, laidOver } from '../../../base/changedFields.ts';
import { createView } from '../../../base/desk.ts';
import type { Outcome } from '../../../base/outcome/outcome.ts';
import { type Said, saidBy } from '../../../base/said.ts';

export interface DraftView<Look> {
  readonly saved: Look;
  readonly edited: Look;
  readonly isBusy: boolean;
  /** The result of the last save, or another message. */
  readonly outcome: Outcome | null;
}

export interface DraftDeps<Look> {
  readonly first: Look;
  readonly read: () => Promise<Look>;
  readonly save: (look: Look) => Promise<Look>;
  /** Resolves to the standard design. */
  readonly reset: () => Promise<Look>;
  readonly savedText: Said;
  readonly resetText: Said;
  readonly log: Log;
}

/** Compares the designs as text, in which the order of their fields counts too. */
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
      change({ saved, edited: { ...saved, ...changedFields(sent, shown.view().edited) } }); // keep what was changed during the save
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
    /** Replaces both versions by the one that the server has. */
    put,
    edit: (part: Partial<Look>) => change({ edited: { ...shown.view().edited, ...part } }),
    undo: () => change({ edited: shown.view().saved }),
    save: () => send(saveEdited, savedText),
    reset: () => send(reset, resetText),
    /** Shows another message in the place of the result. */
    tell: (isSaved: boolean, text: Said) => change({ outcome: { isSaved, text } }),
  });
}

export type Draft<Look extends object> = ReturnType<typeof createDraft<Look>>;
