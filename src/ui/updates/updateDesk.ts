import type { UpdateBridge } from '../../contracts/desktopBridge.ts';
import type { Log } from '../../contracts/log.ts';
import { createView } from '../base/desk.ts';
import { type BannerState, updateBannerState } from './bannerState.ts';
import { type UpdateState, watchUpdateStatus } from './updateNews.ts';

export interface UpdateDeskDeps {
  readonly updates: UpdateBridge | null;
  readonly log: Log;
}

export interface UpdateDeskView {
  /** Null when there is nothing to tell. */
  readonly banner: BannerState | null;
}

/** "Later" hides the banner until the page is reloaded, but a newer version is shown all the same. */
export function createUpdateDesk({ updates, log }: UpdateDeskDeps) {
  const { change, ...shown } = createView<UpdateDeskView>({ banner: null });
  const dismissed = new Set<string>();
  let status: UpdateState | null = null; // null until the main process has sent a status
  const show = () => change({ banner: status && updateBannerState(status, dismissed) });
  return Object.freeze({
    ...shown,
    open: () =>
      watchUpdateStatus({ updates, log }, (told) => {
        status = told;
        show();
      }),
    later() {
      const version = shown.view().banner?.version;
      if (version) dismissed.add(version);
      show();
    },
    /** Downloads the update or restarts with it; the main process decides which. */
    download: () => downloadUpdateNow(updates, log),
  });
}

export async function downloadUpdateNow(updates: Pick<UpdateBridge, 'download'> | null, log: Log): Promise<void> {
  try {
    await updates?.download();
  } catch (error) {
    log('updates.notDownloaded', { error: String(error) });
  }
}
