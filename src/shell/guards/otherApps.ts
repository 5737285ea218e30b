// The program's other editions, for the phone and the browser, stand where whoever built the pages has put them. The build notes these
// addresses beside the pages, so that a link that a page shows is the link that opens, and no other page of the same host.

import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { OTHER_APPS_FILE } from '../../contracts/outsideHosts.ts';
import { quietly } from '../../core/quietly.ts';

export function readOtherApps(pagesDir: string): readonly string[] {
  const noted: unknown = quietly(() => JSON.parse(readFileSync(join(pagesDir, OTHER_APPS_FILE), 'utf8')), 'ENOENT');
  const addresses: readonly unknown[] = Array.isArray(noted) ? noted : [];
  return Object.freeze(addresses.filter((address) => typeof address === 'string'));
}
