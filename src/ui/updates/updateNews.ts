// Passes on what the main process reports about updates: the current state, each change of it, and that the user has opened "What's new" in
// the menu.

import type { PageUpdateStatus, UpdateBridge } from '../../contracts/desktopBridge.ts';
import type { Log } from '../../contracts/log.ts';

export type UpdateState = Omit<Extract<PageUpdateStatus, { type: 'status' }>, 'type'>;

export interface UpdateNewsDeps {
  /** Null outside the desktop application. */
  readonly updates: Pick<UpdateBridge, 'get' | 'onStatus'> | null;
  readonly log: Log;
}

export function watchUpdateStatus(
  { updates, log }: UpdateNewsDeps,
  onStatus: (status: UpdateState) => void,
  onOpenWhatsNew: () => void = () => undefined,
): () => void {
  if (!updates) return () => undefined;
  let isFirst = true; // false once a status was sent: the answer to the first request may be older
  let isWatched = true;
  const tell = (status: UpdateState) => {
    isFirst = false;
    onStatus(status);
  };
  updates.get().then(
    (status) => status && isFirst && isWatched && tell(status),
    (error: unknown) => log('updates.noStatus', { error: String(error) }),
  );
  const stop = updates.onStatus((told) => (told.type === 'openWhatsNew' ? onOpenWhatsNew() : tell(told)));
  return () => {
    isWatched = false;
    stop();
  };
}
