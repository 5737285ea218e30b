// Where a window stands and how large it is. The browser remembers both by itself, under the address of the window's start
// page; what it lacks is a first size, a smallest size, and coming to the front.

import type { Client } from './pipeClient.ts';
import type { Attached } from './targets.ts';
import type { WindowOptions } from './types.ts';

export interface WindowPlace {
  /** A window's very first place, while its page is still paused: so it never jumps. */
  first(): Promise<void>;
  /** To be called whenever the size has changed. */
  keepMinimum(): void;
  raise(): Promise<void>;
}

export interface Size {
  readonly width: number;
  readonly height: number;
}

export interface Area extends Size {
  readonly left: number;
  readonly top: number;
}

const FRAME_PX = 40; // the system's title bar, which the browser leaves out of a window's bounds
const SETTLED_MS = 250; // by then nobody drags the edge any more

/** The same title and text give the same address in every run, and with it the same place. */
export function startAddress(title: string, html: string | undefined): string {
  const text = html ?? `<!doctype html><title>${escapeText(title)}</title><style>html{background:#f4f5f7}</style>`;
  return `data:text/html;charset=utf-8,${encodeURIComponent(text)}`;
}

const escapeText = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

/** In the middle of the screen, and no larger than it. */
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
): WindowPlace {
  const current = () => client.send('Browser.getWindowForTarget', { targetId: page.targetId });
  let settled: NodeJS.Timeout | undefined;
  let refused = ''; // the size that was last corrected: where the system insists on it, we give in

  async function screen(): Promise<Area> {
    const { screenInfos } = await page.send('Emulation.getScreenInfos');
    const own = screenInfos.find((s) => s.isPrimary) ?? screenInfos[0]!;
    return { left: own.availLeft, top: own.availTop, width: own.availWidth, height: own.availHeight };
  }

  async function correct(): Promise<void> {
    const { windowId, bounds } = await current();
    const { width = 0, height = 0, windowState } = bounds;
    const enough = { width: Math.max(width, o.minWidth ?? 0), height: Math.max(height, o.minHeight ?? 0) };
    const isEnough = enough.width === width && enough.height === height;
    const size = isEnough ? '' : `${width}x${height}`;
    if (windowState !== 'normal' || size === refused) return;
    refused = size;
    if (isEnough) return;
    await client.send('Browser.setWindowBounds', { windowId, bounds: enough });
  }

  return Object.freeze<WindowPlace>({
    first: async () => {
      const [{ windowId }, area] = await Promise.all([current(), screen()]);
      await client.send('Browser.setWindowBounds', { windowId, bounds: { ...centred(area, o) } });
    },
    keepMinimum: () => {
      clearTimeout(settled);
      settled = setTimeout(() => correct().catch(() => {}), SETTLED_MS).unref(); // fails when the window is closed meanwhile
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
