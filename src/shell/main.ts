// The till's main process: one copy a data folder, one window, and a thread for the database. The page asks over a message,
// the thread answers, and nothing on this road waits for the network.

import { randomBytes } from 'node:crypto';
import { appendFileSync, mkdirSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { type KeyStore, openPlatform, type Platform, type Rules, takeInstance } from '../platform/index.ts';
import { createPageFiles } from './pageFiles.ts';
import { offerTill } from './pageScripts/till.ts';
import { type SlipThread, startSlipThread } from './slipThread.ts';

const OUTER = 'app://zelmar';
const PAGES = join(import.meta.dirname, '../../build/pages');
const KEY_BYTES = 32;

const dataDir = process.env.ZELMAR_USER_DATA_DIR || join(homedir(), '.zelmar');
mkdirSync(dataDir, { recursive: true });

const log = (event: string, data: Record<string, unknown> = {}) =>
  appendFileSync(join(dataDir, 'main.log'), `${JSON.stringify({ at: new Date().toISOString(), event, ...data })}\n`);

const refuse = (error: unknown): never => {
  log('start.refused', { error: String(error) });
  console.error(error instanceof Error ? error.message : String(error));
  process.exit(1);
};

const instance = await takeInstance('zelmar', dataDir).catch(refuse);
if (!instance) {
  console.log('The till is open already: its window is in front now.');
  process.exit(0);
}

// Pages of ours and nothing else: no other address, no pop-ups, no downloads.
const ours = (url: string) => url.startsWith(`${OUTER}/`);
const rules: Rules = {
  request: (url) => ({ action: ours(url) ? 'allow' : 'cancel' }),
  navigate: ours,
  open: () => 'none',
  popup: (popup) => popup.destroy(),
  download: () => null,
  downloaded: () => {},
};

const platform = await openPlatform({
  name: 'zelmar',
  title: 'Zelmar',
  dataDir,
  outer: OUTER,
  inner: 'https://zelmar.invalid',
  icon: join(PAGES, 'icon.png'),
  permissions: ['clipboardSanitizedWrite'],
  schemes: { app: createPageFiles(PAGES) },
  rules,
  shortcuts: [{ code: 'KeyQ', ctrl: true, run: () => end() }],
  devTools: true,
  devPort: true,
  log,
}).catch(refuse);

let ending = false;
const thread = openThread(platform);
thread.catch(refuse);

const answer = (addNote: boolean) => async () => (await thread).ask(addNote);
platform.messages.call('slip:read', answer(false));
platform.messages.call('slip:addNote', answer(true));

const window = await platform.windows
  .open({ url: `${OUTER}/first/index.html`, title: 'Zelmar', width: 900, height: 640, pageScript: offerTill.toString() })
  .catch(refuse);
window.on('closeRequest', end);
instance.onSecond(() => window.show());
platform.systemEnd.on('ending', end);

async function end(): Promise<void> {
  if (ending) return;
  ending = true;
  instance?.closing();
  await window.close();
  await (await thread).end();
  await platform.close();
  instance?.release();
  process.exit(0);
}

async function openThread({ keys }: Platform): Promise<SlipThread> {
  const key = await databaseKey(keys, join(dataDir, 'first.key'));
  return startSlipThread({ file: join(dataDir, 'first.db'), key }, refuse);
}

/** Made once and kept wrapped; the key store alone can unwrap it. */
async function databaseKey(keys: KeyStore, file: string): Promise<Uint8Array> {
  const wrapped = await readFile(file).catch(() => null);
  if (wrapped) return Buffer.from(await keys.decrypt(wrapped), 'hex');
  const key = randomBytes(KEY_BYTES);
  await writeFile(file, await keys.encrypt(key.toString('hex')));
  return key;
}
