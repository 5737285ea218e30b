// The addresses of the program's other editions, for phone and browser, are chosen when the pages are built. The build writes
// them into a file beside the pages, so that exactly the links shown on a page can be opened, and no other page of the same host.

import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { OTHER_APPS_FILE } from '../../contracts/outsideHosts.ts';
import { quietly } from '../../core/quietly.ts';

export function readOtherApps(pagesDir: string): readonly string[] {
  const noted: unknown = quietly(() => JSON.parse(readFileSync(join(pagesDir, OTHER_APPS_FILE), 'utf8')), 'ENOENT');
  const addresses: readonly unknown[] = Array.isArray(noted) ? noted : [];
  return Object.freeze(addresses.filter((address) => typeof address === 'string'));
}
