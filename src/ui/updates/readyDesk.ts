import { createView } from '../base/desk.ts';
import { type UpdateNewsDeps, watchUpdateStatus } from './updateNews.ts';

/** The version that will be installed by a restart. */
export function createReadyDesk(deps: UpdateNewsDeps) {
  const { change, ...shown } = createView<{ readonly readyVersion: string | null }>({ readyVersion: null });
  return Object.freeze({
    ...shown,
    open: () => watchUpdateStatus(deps, ({ readyVersion }) => change({ readyVersion })),
  });
}
