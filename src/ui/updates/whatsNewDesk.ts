import type { UpdateBridge } from '../../contracts/desktopBridge.ts';
import type { Log } from '../../contracts/log.ts';
import { createView } from '../base/desk.ts';
import type { PageEvents } from '../base/pageEvents.ts';
import { watchUpdateStatus } from './updateNews.ts';
import { fetchWhatsNew, type WhatsNewNotes } from './whatsNewNotes.ts';

export interface WhatsNewDeskDeps {
  readonly updates: UpdateBridge | null;
  readonly events: Pick<PageEvents, 'on'>;
  readonly log: Log;
}

export interface WhatsNewView {
  readonly notes: WhatsNewNotes | null;
  /** True when the user has asked for the notes. */
  readonly isAsked: boolean;
}

/** The notes open by themselves once after an update, and also from the program's menu and from the about dialog. */
export function createWhatsNewDesk({ updates, events, log }: WhatsNewDeskDeps) {
  const { change, ...shown } = createView<WhatsNewView>({ notes: null, isAsked: false });
  let wanted: string | null = null; // the version whose notes the main process last asked to show
  const show = (notes: WhatsNewNotes | null, isAsked = true) => notes && change({ notes, isAsked });

  async function showOnce(version: string | null): Promise<void> {
    if (version === wanted) return;
    wanted = version;
    if (!updates || version === null) return;
    const notes = await fetchWhatsNew(updates, version, log);
    if (version === wanted) show(notes, false);
  }

  return Object.freeze({
    ...shown,
    open() {
      const stops = [
        watchUpdateStatus(
          { updates, log },
          ({ showWhatsNew }) => void showOnce(showWhatsNew),
          () => updates && void fetchWhatsNew(updates, null, log).then((notes) => show(notes)),
        ),
        events.on('zelmar:open-whats-new', (notes) => show(notes)),
      ];
      return () => {
        for (const stop of stops) stop();
      };
    },
    async close(): Promise<void> {
      const { notes } = shown.view();
      change({ notes: null });
      try {
        if (notes) await updates?.markSeen(notes.version);
      } catch (error) {
        log('updates.notMarkedSeen', { error: String(error) });
      }
    },
  });
}
