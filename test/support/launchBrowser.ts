// The installed browser without a window, for pages that need nothing of the program.

import { existsSync } from 'node:fs';
import { type Browser, chromium } from 'playwright-core';
import { findBrowser } from '../../src/platform/findBrowser.ts';

// Only the last list counts, so the driver's own that matter here stand in it too. The address bar's lists are pages of their own, and
// would be loaded with each page that a test opens, though nobody sees them: that took longer than most tests.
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
