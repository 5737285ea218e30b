// Before the first thread starts, one process strips the types of all modules that threads load, and caches the result. Node.js 24 can
// crash when several threads strip types while another one ends, and a fresh checkout has no cache yet.

import { execFileSync } from 'node:child_process';
import { COMPILED } from '../../vitest.config.ts';

const ENTRIES = [
  '../../src/core/app/workerEntry.ts',
  '../../src/core/maintenance/maintenanceEntry.ts',
  './fast/workerEntry.ts',
  './fast/maintenanceEntry.ts',
];

/** An entry refuses to run outside a thread, but only once everything that it imports is loaded. */
const LOAD = 'for (const entry of process.argv.slice(1)) await import(entry).catch(() => {}); process.exit();';

export default function compileFirst(): void {
  const entries = ENTRIES.map((entry) => new URL(entry, import.meta.url).href);
  execFileSync(process.execPath, ['--input-type=module', '--eval', LOAD, ...entries], {
    env: { ...process.env, NODE_COMPILE_CACHE: COMPILED },
  });
}
