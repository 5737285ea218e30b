import type { AboutInfo, UpdateBridge } from '../../contracts/desktopBridge.ts';
import type { Log } from '../../contracts/log.ts';
import { createView } from '../base/desk.ts';
import type { PageEvents } from '../base/pageEvents.ts';
import { type CheckNowText, checkNowText } from './checkNow.ts';
import { fetchWhatsNew } from './whatsNewNotes.ts';

/** What the dialog does by itself when it opens. */
export type AboutDialogStart = 'check' | 'whatsNew' | null;

export interface AboutDeskDeps {
  readonly updates: UpdateBridge;
  readonly events: Pick<PageEvents, 'emit'>;
  readonly log: Log;
}

export interface AboutView {
  /** Null until the program has answered. */
  readonly about: Pick<AboutInfo, 'version' | 'profile'> | null;
  readonly isChecking: boolean;
  readonly said: CheckNowText | null;
  /** True when the notes have opened in a dialog of their own, so that this one can close. */
  readonly isDone: boolean;
}

export function createAboutDesk({ updates, events, log }: AboutDeskDeps, start: AboutDialogStart) {
  const { change, ...shown } = createView<AboutView>({ about: null, isChecking: false, said: null, isDone: false });

  const orNull = <T>(answer: Promise<T>, what: string): Promise<T | null> =>
    answer.catch((error: unknown) => {
      log('updates.noAnswer', { what, error: String(error) });
      return null;
    });

  async function check(): Promise<void> {
    if (shown.view().isChecking) return;
    change({ isChecking: true, said: null });
    change({ said: checkNowText(await orNull(updates.checkNow(), 'checkNow')), isChecking: false });
  }

  async function whatsNew(): Promise<void> {
    change({ said: null });
    const notes = await fetchWhatsNew(updates, shown.view().about?.version ?? null, log);
    if (notes) events.emit('zelmar:open-whats-new', notes);
    change(notes ? { isDone: true } : { said: { textKey: 'desktop.noNotes', action: null } });
  }

  async function load(): Promise<void> {
    change({ about: (await orNull(updates.about(), 'about')) ?? { version: null, profile: 'dev' } });
    if (start === 'whatsNew') await whatsNew();
  }

  return Object.freeze({
    ...shown,
    open() {
      void load();
      if (start === 'check') void check();
      return () => undefined;
    },
    check,
    whatsNew,
  });
}
