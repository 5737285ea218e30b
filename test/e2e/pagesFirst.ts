// Builds the pages from the current sources before the first test opens a window.

import { ensurePages } from '../../scripts/pages.ts';

export default async function pagesFirst(): Promise<void> {
  if (!(await ensurePages())) throw new Error('The pages could not be built.');
}
