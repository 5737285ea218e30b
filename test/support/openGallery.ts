// The gallery of the kit in a real browser, with the same content policy as the program's pages.

import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Page } from 'playwright-core';
import { root } from '../../scripts/packages.mjs';
import { ensureGallery } from '../../scripts/pages.ts';
import { cspFor } from '../../src/shell/guards/contentPolicy.ts';
import { createAppScheme } from '../../src/shell/schemes.ts';
import { launchBrowser } from './launchBrowser.ts';

export interface View {
  readonly section?: string;
  /** All sections exist in the first three languages, the bill in all languages of the till. */
  readonly lang?: 'en' | 'hi' | 'ar' | 'ta';
  /** Makes all texts 40 % longer. */
  readonly long?: boolean;
  readonly width?: number;
  readonly height?: number;
  /** For tests that change the page's time; otherwise all pages share one clock. */
  readonly ownClock?: boolean;
  /** Further parameters of the address, such as `{ currency: 'KWD' }`. */
  readonly more?: Readonly<Record<string, string>>;
}

export interface GalleryBrowser {
  /** Opens a new page. `complaints` collects its errors and refused files. */
  show(view?: View): Promise<{ readonly page: Page; readonly complaints: readonly string[] }>;
  close(): Promise<void>;
}

const ORIGIN = 'https://gallery.invalid';

export async function openGallery(): Promise<GalleryBrowser> {
  if (!(await ensureGallery())) throw new Error('The gallery could not be built.');
  const browser = await launchBrowser();
  const shared = await browser.newContext();
  await shared.newPage(); // beside another page, the next one opens five times as fast
  const serve = createAppScheme({ pagesDir: join(root, 'build/gallery'), syncProblemsDir: '', policy: cspFor() });

  return {
    async show({ width = 1366, height = 768, section, lang = 'en', long, ownClock = false, more } = {}) {
      const page = await (ownClock ? browser : shared).newPage();
      await page.setViewportSize({ width, height });
      const complaints: string[] = [];
      page.on('pageerror', (error) => complaints.push(error.message));
      page.on('console', (message) => message.type() !== 'log' && complaints.push(message.text()));
      await page.route(`${ORIGIN}/**`, async (route) => {
        const url = route.request().url().replace(ORIGIN, 'app://zelmar');
        const { status, headers, body } = await serve({ url, method: 'GET', headers: {} });
        await route.fulfill({ status, headers: { ...headers }, body: Buffer.from(body) });
      });
      const asked = new URLSearchParams({ lang, ...(section && { section }), ...(long && { long: '1' }), ...more });
      await page.goto(`${ORIGIN}/gallery/gallery.html?${asked}`);
      await page.locator('#page > *').first().waitFor({ state: 'attached' });
      await page.evaluate('document.fonts.ready');
      return { page, complaints };
    },
    close: () => browser.close(),
  };
}

/** The minified file loads in half the time. */
const AXE = readFileSync(fileURLToPath(import.meta.resolve('axe-core/axe.min.js')), 'utf8');

/** Finishes all animations, because a colour in the middle of one is neither the old nor the new. */
const STAND_STILL = `for (const movement of document.getAnimations()) {
  if (movement.effect.getComputedTiming().endTime < Infinity) movement.finish();
}`;

/** What axe-core finds in a part of the page, one line each: the rule, then the element. */
export async function findingsOn(page: Page, part = 'html'): Promise<string[]> {
  // Loaded through the debugger, because the content policy allows no foreign script.
  if (!(await page.evaluate(`'axe' in globalThis`))) await page.evaluate(AXE);
  await page.evaluate(STAND_STILL);
  // Without the rule `region`, because floating elements belong to no region, and without preloading style sheets, which none of
  // the other rules needs.
  const found: { id: string; nodes: { target: string[]; failureSummary?: string }[] }[] = await page.evaluate(
    `axe.run('${part}', { resultTypes: ['violations'], preload: { assets: ['media'] }, rules: { region: { enabled: false } } })
      .then(({ violations }) => violations)`,
  );
  return found.flatMap(({ id, nodes }) => nodes.map((node) => `${id}: ${node.target.join(' ')} ${node.failureSummary ?? ''}`));
}
