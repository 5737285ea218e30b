// The desktop layer's one entry. It drives the browser that is installed on this computer and gives the program windows,
// messages, boxes and printing; what the program is for, it neither knows nor needs.

import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createAddresses } from './addresses.ts';
import { startBrowser } from './browserProcess.ts';
import { prepareProfile, remembersPlace } from './browserProfile.ts';
import { createDialogs } from './dialogs.ts';
import { serveDownloads } from './downloads.ts';
import { findBrowser } from './findBrowser.ts';
import { createHiddenDocuments } from './hiddenDocuments.ts';
import { createKeyStore } from './keyStore.ts';
import { createMessages } from './messages.ts';
import { openNativeCalls } from './native/windows.ts';
import { createNotices } from './notices.ts';
import { createOutside } from './outside.ts';
import { createPrintBox } from './printBox.ts';
import { createPrinters } from './printers.ts';
import { servePrintPopups } from './printPopups.ts';
import { runProgram } from './runProgram.ts';
import { createSmallWindows } from './smallWindow.ts';
import { createSystemEnd } from './systemEnd.ts';
import type { Platform, PlatformOptions } from './types.ts';
import { createVisibleBrowser } from './visibleBrowser.ts';
import { createWindows } from './windows.ts';

export { openFake } from './fake.ts';
export { takeInstance } from './instance.ts';
export { drawInStretches } from './stretches.ts';
export type * from './types.ts';

/**
 * Shows a message when no browser can be started. Only Windows has such a box; elsewhere the program is started from a terminal,
 * where the error can be read.
 */
export async function tellWithoutBrowser(title: string, message: string): Promise<void> {
  await (await openNativeCalls(() => {}))?.tell(title, message);
}

/** Resolves when the browser answers. Rejects with a sentence for the user when no browser is installed. */
export async function openPlatform(options: PlatformOptions): Promise<Platform> {
  const { name, dataDir, appId, inner, outer, permissions, rules, devTools, devPort, log } = options;
  const setting = (what: string) => process.env[`${name.toUpperCase()}_${what}`];
  const headless = setting('HEADLESS') === '1';
  const port = devPort && setting('DEVTOOLS_PORT') ? Number(setting('DEVTOOLS_PORT')) : null;

  const loading = openNativeCalls(log).then((native) => {
    if (appId !== '') native?.holdName(appId); // the installer waits until no running program holds this name
    return native;
  });
  const path = findBrowser(process.platform, existsSync);
  if (!path) throw new Error('No browser was found on this computer. Please install Chromium, Chrome or Edge.');
  const home = dataDir ?? (await mkdtemp(join(tmpdir(), `${name}-`)));
  const profile = join(home, 'session');
  const browserOptions = { path, crashDumps: join(home, 'crash'), log };

  const clear = async () => {
    if (dataDir === null) await rm(home, { recursive: true, force: true, maxRetries: 5 });
  };

  const browser = await createVisibleBrowser({
    devTools,
    log,
    start: async () => {
      await prepareProfile(profile, log);
      return startBrowser({ ...browserOptions, profile, headless, devPort: port });
    },
    lost: () => {
      options.lost?.();
      windows.abandon();
    },
  }).catch(async (error) => {
    await clear();
    throw error;
  });
  // Naming some permissions denies all others.
  await browser.prepare(async (client) => {
    await client.send('Browser.grantPermissions', { origin: inner, permissions });
  });

  const native = await loading;
  const run = runProgram;
  const messages = createMessages(log);
  const addresses = createAddresses(outer, inner);
  const windows = createWindows({
    browser,
    options,
    addresses,
    messages,
    headless,
    remembersPlace: (start) => remembersPlace(profile, start),
  });
  const notices = createNotices({ windows, run, native, options });
  const openSmall = createSmallWindows({ browser, options });
  const dialogs = createDialogs({ windows, openSmall, notices, run, native, ownSaveBox: headless || port !== null, options });
  const hidden = createHiddenDocuments({
    start: async () => {
      const documents = join(home, 'documents');
      await prepareProfile(documents, log);
      return startBrowser({ ...browserOptions, profile: documents, headless: true });
    },
    options,
  });
  servePrintPopups({ windows, rules });
  await serveDownloads({ browser, windows, addresses, save: dialogs.save, options, folder: join(home, 'downloads') });
  const systemEnd = createSystemEnd({ signals: process, native });

  return Object.freeze<Platform>({
    windows,
    messages,
    dialogs,
    notices,
    printing: {
      ...createPrinters({ run, native }),
      document: hidden.document,
      dialog: createPrintBox({ openSmall, options, headless }),
    },
    keys: createKeyStore({ system: process.platform, name, keyFolder: dataDir && join(dataDir, 'keys'), native, run }),
    outside: createOutside({ native, browser: path }),
    systemEnd,
    close: async () => {
      windows.end();
      systemEnd.stop();
      await Promise.all([browser.close(), hidden.close()]);
      await clear();
    },
    relaunch: (env) => {
      const code = setting('RESTART_CODE');
      if (code) process.exit(Number(code)); // the process that started us restarts us on this exit code
      const args = [...process.execArgv, ...process.argv.slice(1)];
      spawn(process.execPath, args, { detached: true, stdio: 'ignore', windowsHide: true, env }).unref();
    },
  });
}
