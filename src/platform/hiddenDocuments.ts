// Invisible documents: laid out to be drawn for a receipt printer or turned into a PDF. The browser with the windows can do
// neither for a hidden page, so a second browser without a screen does it. It is started when first needed and ends when nothing
// has been printed for a while, because a till has little memory.
//
// Takes: a function that starts that browser, and the program's rules for the pictures in a document.

import { type Browser, within } from './browserProcess.ts';
import { prepareOwnPage, runScript } from './ownPage.ts';
import type { Session } from './pipeClient.ts';
import { decodePng } from './png.ts';
import { drawInStretches } from './stretches.ts';
import type { HiddenDocument, PlatformOptions, Printing } from './types.ts';

export interface HiddenDocumentsDeps {
  /** Prepares an empty profile of its own and starts a browser in it without a screen. */
  readonly start: () => Promise<Browser>;
  readonly options: Pick<PlatformOptions, 'rules' | 'schemes' | 'outer' | 'log'>;
  readonly idleMs?: number;
}

export interface HiddenDocuments {
  document: Printing['document'];
  /** Ends the browser, if there is one. */
  close(): Promise<void>;
}

/** A page of the browser that shows one document after the other. */
interface Sheet {
  readonly page: Session;
  show(html: string, widthPx: number, ms: number): Promise<void>;
  close(): Promise<void>;
}

const IDLE_MS = 5 * 60_000; // a start costs 0.5 s, which nobody should wait for between two customers
const PAGE_HEIGHT_PX = 1100; // only matters to documents that size something by the window's height
const CLEAR_MS = 5_000; // 0.05 s is usual
const MAX_DOTS = 14_000; // in height: the browser draws no picture above 16,384

export function createHiddenDocuments({ start, options, idleMs = IDLE_MS }: HiddenDocumentsDeps): HiddenDocuments {
  let running: Promise<Browser> | null = null; // null before the first document, and after an idle time or a crash
  let spare: Sheet | null = null; // kept ready: opening a page and finding its fonts takes as long as drawing a whole receipt
  let open = 0;
  let idle: NodeJS.Timeout | undefined;

  function browser(): Promise<Browser> {
    if (running) return running;
    const own = start();
    running = own;
    const forget = () => {
      if (running !== own) return;
      running = null;
      spare = null;
    };
    own.then(({ client }) => client.closed).then(forget, forget);
    return own;
  }

  async function end(): Promise<void> {
    clearTimeout(idle);
    const last = running;
    running = null;
    spare = null;
    await last?.then(
      (b) => b.close(),
      () => {}, // the browser never started
    );
  }

  async function openSheet(): Promise<Sheet> {
    const { client } = await browser();
    // Each page gets its own window: of several pages in one window the browser only draws the front one, and a screenshot of
    // another never returns.
    const { targetId } = await client.send('Target.createTarget', { url: 'about:blank', newWindow: true });
    const close = async () => {
      await client.send('Target.closeTarget', { targetId }).catch(() => {}); // the page or its browser has ended
    };
    try {
      const { sessionId } = await client.send('Target.attachToTarget', { targetId, flatten: true });
      const page = client.session(sessionId);
      let shown = '';
      const load = await prepareOwnPage(page, {
        host: 'document',
        get html() {
          return shown;
        },
        requests: options,
        targetId,
        log: options.log,
      });
      return {
        page,
        async show(html, widthPx, ms) {
          shown = html;
          const size = { width: widthPx, height: PAGE_HEIGHT_PX, deviceScaleFactor: 1, mobile: false };
          await Promise.all([page.send('Emulation.setDeviceMetricsOverride', size), load(ms)]);
        },
        close,
      };
    } catch (error) {
      await close();
      throw error;
    }
  }

  /** Clears the page and keeps it for the next document, or closes it when there is a spare one already. */
  async function putAway(sheet: Sheet, widthPx: number): Promise<void> {
    const ofBrowser = running;
    const isClear = await sheet.show('', widthPx, CLEAR_MS).then(
      () => true,
      () => false,
    );
    if (isClear && !spare && ofBrowser !== null && ofBrowser === running) spare = sheet;
    else await sheet.close();
  }

  async function layOut(html: string, widthPx: number, ms: number): Promise<HiddenDocument> {
    const ready = spare;
    spare = null;
    const sheet = ready ?? (await openSheet());
    try {
      await sheet.show(html, widthPx, ms);
      return hiddenDocument(sheet.page, widthPx, () => putAway(sheet, widthPx));
    } catch (error) {
      await sheet.close();
      throw error;
    }
  }

  return Object.freeze<HiddenDocuments>({
    document: async (html, widthPx, ms) => {
      clearTimeout(idle);
      open += 1;
      const done = () => {
        open -= 1;
        if (open > 0) return;
        idle = setTimeout(() => {
          end().catch((error: unknown) => options.log('hiddenBrowser.notEnded', { error: String(error) }));
        }, idleMs).unref();
      };
      try {
        const document = await layOut(html, widthPx, ms);
        let closed: Promise<void> | null = null;
        return Object.freeze<HiddenDocument>({
          ...document,
          close: () => {
            closed ??= document.close().then(done);
            return closed;
          },
        });
      } catch (error) {
        done();
        throw error;
      }
    },
    close: end,
  });
}

function hiddenDocument(page: Session, widthPx: number, close: () => Promise<void>): HiddenDocument {
  async function draw(top: number, height: number, dots: number) {
    const { data } = await page.send('Page.captureScreenshot', {
      format: 'png',
      optimizeForSpeed: true,
      captureBeyondViewport: true,
      clip: { x: 0, y: top, width: widthPx, height, scale: dots / widthPx },
    });
    const { rgba, ...size } = await decodePng(Buffer.from(data, 'base64'));
    return { ...size, data: rgba };
  }
  return {
    run: (script, ms) => within(ms, runScript(page, script)),
    capture: async ({ top, height, dots }) => {
      const step = stepPx(widthPx, dots);
      const { data, ...size } = await drawInStretches(height, step, (from, part) => draw(top + from, part, dots));
      return { ...size, rgba: data };
    },
    pdf: async ({ widthIn, heightIn, marginIn }) => {
      const { data } = await page.send('Page.printToPDF', {
        paperWidth: widthIn,
        paperHeight: heightIn,
        marginTop: marginIn,
        marginBottom: marginIn,
        marginLeft: marginIn,
        marginRight: marginIn,
        printBackground: true,
        preferCSSPageSize: false,
      });
      return Buffer.from(data, 'base64');
    },
    close,
  };
}

/**
 * The largest height that fits into one picture and is a whole number of dot rows, so that no row is lost between two pictures.
 */
export function stepPx(widthPx: number, dots: number): number {
  const divisor = (a: number, b: number): number => (b === 0 ? a : divisor(b, a % b));
  const whole = widthPx / divisor(dots, widthPx);
  const most = (MAX_DOTS * widthPx) / dots;
  return Math.max(1, Math.floor(most / whole)) * whole;
}
