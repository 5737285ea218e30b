// Builds the pages from the current sources before the first test opens a window.

import { pagesStand } from '../../scripts/pages.ts';

export default async function pagesFirst(): Promise<void> {
  if (!(await pagesStand())) throw new Error('The pages could not be built.');
}
