// Builds the pages, the only part that has to be built before it runs. This takes about a second, so it happens only when a
// source is newer than the last build. The gallery of the kit is built the same way, but for development only.

import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { alone } from './lock.mjs';
import { root } from './packages.mjs';
import { runTool } from './programs.ts';
import { say } from './setUp.mjs';

const SOURCES = ['src/ui', 'src/contracts', 'src/rules', 'vite.config.ts', 'package-lock.json'];

/** Builds the pages when a source has changed; false when that failed. */
export const ensurePages = (): Promise<boolean> => ensureBuilt('pages');
export const ensureGallery = (): Promise<boolean> => ensureBuilt('gallery');
/** The code that draws receipts without a page. */
export const ensurePapers = (): Promise<boolean> => ensureBuilt('papers');

async function ensureBuilt(what: 'pages' | 'gallery' | 'papers'): Promise<boolean> {
  const built = join(root, `build/${what}.built`); // tells from which sources the last successful build was made
  const changed = () => !existsSync(built) || readFileSync(built, 'utf8') !== madeOf();
  if (!changed()) return true;
  return alone(
    join(root, `build/${what}.lock`),
    () => {},
    async () => {
      if (!changed()) return true;
      say(`Building the ${what} …`);
      const began = madeOf();
      // With a test's own value, React's slow development code would be built in.
      const env = { ...process.env, NODE_ENV: 'production' };
      const { code, output } = await runTool('vite', ['build', '--mode', what, '--logLevel', 'warn'], { env });
      if (code !== 0) {
        console.error(output);
        return false;
      }
      writeFileSync(built, began);
      return true;
    },
  );
}

/** The time of the newest source, and the seller's addresses, which are in no file. */
const madeOf = (): string => `${newestSource()} ${process.env.ZELMAR_SELLER ?? ''}`.trim();

/** Folders count too, because a deleted file changes only the time of its folder. */
function newestSource(): number {
  const times = SOURCES.flatMap((source) => {
    const path = join(root, source);
    const below = statSync(path).isDirectory() ? readdirSync(path, { recursive: true, encoding: 'utf8' }) : [];
    return ['', ...below].map((name) => statSync(join(path, name), { throwIfNoEntry: false })?.mtimeMs ?? 0);
  });
  return Math.max(...times);
}
