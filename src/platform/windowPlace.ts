// Place and size of a window. The browser itself stores both, under the address of the window's start page; this adds a first
// size, a smallest size, and bringing the window to the front.

import { runScript } from './ownPage.ts';
import type { Answer, Client, Session } from './pipeClient.ts';
import type { Attached } from './targets.ts';
import type { WindowOptions } from './types.ts';

export interface WindowPlace {
  /** While the page is still paused, so that the window never jumps. null: in the middle of the screen. */
  take(last: Bounds | null): Promise<void>;
  /** Enforces the smallest size. Call it whenever the size may have changed, and when the window becomes visible again. */
  resized(): void;
  raise(): Promise<void>;
}

export type Bounds = Answer<'Browser.getWindowForTarget'>['bounds'];

export interface Size {
  readonly width: number;
  readonly height: number;
}

export interface Area extends Size {
  readonly left: number;
  readonly top: number;
}

const FRAME_PX = 40; // the system's title bar, which the browser leaves out of a window's bounds
const SETTLED_MS = 250; // without a change for this long, the user has stopped dragging the edge

/** The same title and text give the same address in every run, so the browser finds the window's stored place. */
export function startAddress(title: string, html: string | undefined): string {
  const text = html ?? `<!doctype html><title>${escapeText(title)}</title><style>html{background:#f4f5f7}</style>`;
  return `data:text/html;charset=utf-8,${encodeURIComponent(text)}`;
}

const escapeText = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

/** The usable area of the screen that shows the page's window. Works on a paused page too. */
export async function screenOf(page: Session): Promise<Area> {
  const free = '{ left: screen.availLeft, top: screen.availTop, width: screen.availWidth, height: screen.availHeight }';
  return (await runScript(page, `(${free})`)) as Area;
}

/** An area in the middle of the screen, never larger than the screen. */
export function centred(screen: Area, wanted: Size): Area {
  const width = Math.min(wanted.width, screen.width);
  const height = Math.min(wanted.height, screen.height - FRAME_PX);
  return {
    left: screen.left + Math.round((screen.width - width) / 2),
    top: screen.top + Math.max(FRAME_PX, Math.round((screen.height - height) / 2)),
    width,
    height,
  };
}

export function createWindowPlace(
  client: Client,
  page: Attached,
  o: Pick<WindowOptions, 'width' | 'height' | 'minWidth' | 'minHeight'>,
  /** Called when the window's size no longer changes. */
  settled: (bounds: Bounds) => void,
): WindowPlace {
  const current = () => client.send('Browser.getWindowForTarget', { targetId: page.targetId });
  let settling: NodeJS.Timeout | undefined;
  let refused = ''; // the size that was last corrected; if the system sets it again, it is accepted

  async function settle(): Promise<void> {
    const { windowId, bounds } = await current();
    const { width = 0, height = 0, windowState } = bounds;
    if (windowState === 'minimized') return; // its place would be useless after a restart of the browser
    const enough = { width: Math.max(width, o.minWidth ?? 0), height: Math.max(height, o.minHeight ?? 0) };
    const isEnough = windowState !== 'normal' || (enough.width === width && enough.height === height);
    const size = `${width}x${height}`;
    if (isEnough || size === refused) {
      settled(bounds);
      if (isEnough) refused = '';
      return;
    }
    refused = size;
    await client.send('Browser.setWindowBounds', { windowId, bounds: enough }); // the change leads to another call of `settle`
  }

  return Object.freeze<WindowPlace>({
    take: async (last) => {
      const [{ windowId }, area] = await Promise.all([current(), screenOf(page)]);
      const { windowState = 'normal', ...place }: Bounds = last ?? centred(area, o);
      // The browser takes either a place or a state.
      if (windowState === 'normal') await client.send('Browser.setWindowBounds', { windowId, bounds: place });
      else await client.send('Browser.setWindowBounds', { windowId, bounds: { windowState } });
    },
    resized: () => {
      clearTimeout(settling);
      settling = setTimeout(() => settle().catch(() => {}), SETTLED_MS).unref(); // the window was closed meanwhile
    },
    raise: async () => {
      const { windowId, bounds } = await current();
      if (bounds.windowState === 'minimized') {
        await client.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } });
      }
      await page.send('Page.bringToFront');
    },
  });
}
