// The installed browser without a window, for pages that need nothing of the program.

import { existsSync } from 'node:fs';
import { type Browser, chromium } from 'playwright-core';
import { findBrowser } from '../../src/platform/findBrowser.ts';

// The browser only reads the last of these lists, so the entries of the test driver's own list that matter are repeated here. The
// address bar's lists are pages of their own, which the browser would load with each page of a test though nobody sees them; that
// took longer than most tests.
const WITHOUT = [
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'AimEnabled',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'MediaRouter',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
];

export const launchBrowser = (): Promise<Browser> =>
  chromium.launch({
    executablePath: findBrowser(process.platform, existsSync) ?? '',
    args: ['--no-sandbox', `--disable-features=${WITHOUT.join()}`],
  });
