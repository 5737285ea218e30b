// The gallery of the kit in a real browser, served with the policy that the pages are served with.

import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Page } from 'playwright-core';
import { root } from '../../scripts/packages.mjs';
import { galleryStands } from '../../scripts/pages.ts';
import { cspFor } from '../../src/shell/guards/contentPolicy.ts';
import { createAppScheme } from '../../src/shell/schemes.ts';
import { launchBrowser } from './launchBrowser.ts';

export interface View {
  readonly section?: string;
  /** The bill speaks all languages of the till, the rest these three. */
  readonly lang?: 'en' | 'hi' | 'ar' | 'ta';
  /** Texts 40 % longer. */
  readonly long?: boolean;
  readonly width?: number;
  readonly height?: number;
  /** The test moves its time, which all other pages would share. */
  readonly ownClock?: boolean;
  /** What else the address asks for: `{ currency: 'KWD' }`. */
  readonly more?: Readonly<Record<string, string>>;
}

export interface GalleryBrowser {
  /** A page of its own; what went wrong on it (a refused file, an error) is in `complaints`. */
  show(view?: View): Promise<{ readonly page: Page; readonly complaints: readonly string[] }>;
  close(): Promise<void>;
}

const ORIGIN = 'https://gallery.invalid';

export async function openGallery(): Promise<GalleryBrowser> {
  if (!(await galleryStands())) throw new Error('The gallery could not be built.');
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

/** The short form is read in half the time. */
const AXE = readFileSync(fileURLToPath(import.meta.resolve('axe-core/axe.min.js')), 'utf8');

/** In the middle of a movement a colour is neither the old one nor the new. */
const STAND_STILL = `for (const movement of document.getAnimations()) {
  if (movement.effect.getComputedTiming().endTime < Infinity) movement.finish();
}`;

/** What axe-core finds in a part of the page, one line each: the rule, then the element. */
export async function findingsOn(page: Page, part = 'html'): Promise<string[]> {
  // By the debugger's own way in: the policy lets no foreign script onto the page.
  if (!(await page.evaluate(`'axe' in globalThis`))) await page.evaluate(AXE);
  await page.evaluate(STAND_STILL);
  // Not `region`: what floats belongs to no part of the page. Of what it would load first no rule here asks for the style sheets.
  const found: { id: string; nodes: { target: string[]; failureSummary?: string }[] }[] = await page.evaluate(
    `axe.run('${part}', { resultTypes: ['violations'], preload: { assets: ['media'] }, rules: { region: { enabled: false } } })
      .then(({ violations }) => violations)`,
  );
  return found.flatMap(({ id, nodes }) => nodes.map((node) => `${id}: ${node.target.join(' ')} ${node.failureSummary ?? ''}`));
}
