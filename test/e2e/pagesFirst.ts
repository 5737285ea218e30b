// Before the first window opens: the pages as the sources are now.

import { pagesStand } from '../../scripts/pages.ts';

export default async function pagesFirst(): Promise<void> {
  if (!(await pagesStand())) throw new Error('The pages could not be built.');
}
