// The platform layer's own windows: a box, progress, a document for the print box. Each is a separate browser window that no page
// can cover, press or read, and it only ever shows the one page given here.
//
// Takes: the visible browser, the title shown until the window's page has loaded, and the program's rules for the page's pictures
// and other files.

import { prepareOwnPage, runScript } from './ownPage.ts';
import type { PageLink } from './pageLink.ts';
import type { PlatformOptions } from './types.ts';
import type { VisibleBrowser } from './visibleBrowser.ts';
import { type Area, centred, type Size, screenOf } from './windowPlace.ts';

export interface SmallWindowDeps {
  readonly browser: VisibleBrowser;
  readonly options: Pick<PlatformOptions, 'title' | 'rules' | 'schemes' | 'outer' | 'log'>;
}

export interface SmallWindowOptions extends Size {
  /** Each kind has its own host name, so it shares neither storage nor zoom with other pages. */
  readonly kind: 'box' | 'save' | 'progress' | 'print';
  readonly html: string;
  /** The window opens in the middle of this page's window, or of the screen when null. */
  readonly over: PageLink | null;
}

export interface SmallWindow {
  /** Resolves with the script's value, or with what its promise resolves to; rejects when the window is closed. */
  run(script: string): Promise<unknown>;
  /** Makes the window as high as its text, as far as the screen allows. */
  fit(): Promise<void>;
  raise(): Promise<void>;
  /** Closes without asking the page; never rejects. */
  close(): Promise<void>;
}

export type OpenSmallWindow = (o: SmallWindowOptions) => Promise<SmallWindow>;

const LOAD_MS = 10_000; // 0.1 s is usual
const FREE_HEIGHT_PX = 80; // kept free on the screen by a window with a long text: title bar and task bar
const NATURAL_HEIGHT = `(() => {
  document.body.style.height = 'auto';
  const height = document.body.offsetHeight;
  document.body.style.height = '';
  return height - innerHeight;
})()`;

export function createSmallWindows({ browser, options }: SmallWindowDeps): OpenSmallWindow {
  const { title, log } = options;
  // Must contain nothing private, because it is passed on a command line. The title bar shows this address until the page has its
  // title, so spaces are not encoded.
  const start = `data:,${encodeURIComponent(title).replaceAll('%20', ' ')}`;

  return async ({ kind, html, width, height, over }) => {
    const page = await browser.openPage({ start, width, height });
    const client = browser.client();
    const { windowId } = await client.send('Browser.getWindowForTarget', { targetId: page.targetId });
    const place = (bounds: Partial<Area>) => client.send('Browser.setWindowBounds', { windowId, bounds });

    const middle = async (): Promise<Area> => {
      const parent =
        over && (await client.send('Browser.getWindowForTarget', { targetId: over.page.targetId }).catch(() => null));
      if (!parent) return centred(await screenOf(page), { width, height });
      const { left = 0, top = 0, width: outerWidth = width, height: outerHeight = height } = parent.bounds;
      const inset = (outer: number, own: number) => Math.max(0, Math.round((outer - own) / 2));
      return { left: left + inset(outerWidth, width), top: top + inset(outerHeight, height), width, height };
    };

    const [load] = await Promise.all([
      prepareOwnPage(page, { host: kind, html, requests: options, targetId: page.targetId, log }),
      middle().then(place),
    ]);
    await page.resume();
    await load(LOAD_MS);

    return Object.freeze<SmallWindow>({
      run: (script) => runScript(page, script),
      fit: async () => {
        const { result } = await page.send('Runtime.evaluate', { expression: NATURAL_HEIGHT });
        const [{ bounds }, area] = await Promise.all([
          client.send('Browser.getWindowForTarget', { targetId: page.targetId }),
          screenOf(page),
        ]);
        const { top = 0, height: now = height } = bounds;
        const wanted = Math.min(now + Number(result.value), area.height - FREE_HEIGHT_PX);
        if (wanted === now) return;
        await place({ top: Math.max(area.top + FREE_HEIGHT_PX / 2, top - Math.round((wanted - now) / 2)), height: wanted });
      },
      raise: async () => {
        await page.send('Page.bringToFront');
      },
      close: async () => {
        await client.send('Target.closeTarget', { targetId: page.targetId }).catch(() => {}); // closed by the user
        await page.gone;
      },
    });
  };
}
