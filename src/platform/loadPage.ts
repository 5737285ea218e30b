// Loads an address into a page of the layer's own and waits until it stands.

import { within } from './browserProcess.ts';
import type { Session } from './pipeClient.ts';

/** `Page.enable` and the lifecycle events must be on. */
export async function loadPage(page: Session, url: string, ms: number): Promise<void> {
  const { promise, resolve } = Promise.withResolvers<void>();
  const standing = new Set<string>(); // the start page's own "load" may come late, so each is known by its document
  let wanted: string | undefined;
  const off = page.on('Page.lifecycleEvent', ({ name, loaderId }) => {
    if (name !== 'load') return;
    standing.add(loaderId);
    if (loaderId === wanted) resolve();
  });
  const load = async () => {
    const { loaderId, errorText } = await page.send('Page.navigate', { url });
    if (errorText || loaderId === undefined) throw new Error(`The page did not load: ${errorText ?? 'no document'}.`);
    wanted = loaderId;
    if (standing.has(loaderId)) resolve();
    await promise;
  };
  await within(ms, load()).finally(off);
}
