// One attempt at one job. The way to the paper depends on this computer's settings at that moment, never on what is printed: raw bytes to a
// receipt printer, the system's driver, or the print dialog.

import type { Timers } from '../../contracts/clock.ts';
import { FailReason } from '../../contracts/printing.ts';
import { receiptRasterJob } from '../../core/printing/escPos/raster.ts';
import type { PrintQueueOptions, RunJob } from '../../core/printing/printQueue.ts';
import { PrintError } from '../../core/printing/printVocabulary.ts';
import { printDocument } from '../../core/printing/receiptDocument.ts';
import { drawerTargetOf, type RawRoads, type RawTarget, rawTargetOf, sendRaw } from '../../core/printing/transports.ts';
import type { HiddenDocument } from '../../platform/index.ts';
import { drawerKickJob } from '../../rules/printing/escPosCommands.ts';
import {
  captureMono,
  listPrinters,
  openHiddenDocument,
  printerCheck,
  roomWidthPx,
  type SystemPrinting,
  silentPrint,
} from './hiddenPrint.ts';
import type { InForce } from './settingsInForce.ts';

export interface DrawerPulse {
  readonly type: 'drawer';
}

export interface Markup {
  readonly type: 'html';
  readonly html: string;
  readonly title: string;
  /** The same in a raw printer's own letters. */
  readonly escpos?: Uint8Array | undefined;
  /** The drawer opens with the last bytes. */
  readonly kick?: boolean;
  /** The markup has this computer's blank lines already. */
  readonly endLinesDone?: boolean;
}

export type Payload = DrawerPulse | Markup;

export interface PrintJobDeps {
  readonly printing: SystemPrinting;
  readonly roads: RawRoads;
  readonly effective: () => InForce;
  readonly timers: Timers;
}

export function createRunJob({ printing, roads, effective, timers }: PrintJobDeps): PrintQueueOptions<Payload>['run'] {
  /** A job that has run out of time must not print beside its own repetition. */
  function handOver(job: RunJob<Payload>): void {
    if (!job.handOver()) throw new PrintError(FailReason.Cancelled, 'too late to send');
  }

  async function send(job: RunJob<Payload>, target: RawTarget | null, bytesOf: () => Promise<Uint8Array> | Uint8Array) {
    if (!target) throw new PrintError(FailReason.NotConfigured, 'no raw printer');
    const bytes = await bytesOf();
    handOver(job);
    await sendRaw(roads, target, bytes);
  }

  async function laidOut<T>(html: string, width: number, use: (document: HiddenDocument) => Promise<T>): Promise<T> {
    const document = await openHiddenDocument(printing, html, width, timers);
    try {
      return await use(document);
    } finally {
      document.close(); // nobody waits for it, and it never fails
    }
  }

  async function picture({ html, title, kick }: Markup, settings: InForce, goOn: () => boolean): Promise<Uint8Array> {
    const { paper, zoom, dots, endLines, cut, drawerConnected } = settings;
    const widthPx = roomWidthPx(paper);
    const page = printDocument(html, { paper, title, zoom, widthPx });
    const image = await laidOut(page, widthPx, (document) => captureMono(document, { widthPx, dots, goOn }));
    // Blank lines that the markup had at its end went with the white below the last one.
    return receiptRasterJob(image, { endLines, cut, kick: kick === true && drawerConnected });
  }

  return async (job) => {
    const settings = effective();
    const { payload } = job;
    if (payload.type === 'drawer') return send(job, drawerTargetOf(settings), drawerKickJob);
    if (settings.raw) return send(job, rawTargetOf(settings), () => payload.escpos ?? picture(payload, settings, job.goOn));

    const { paper, zoom, deviceName } = settings;
    const endLines = payload.endLinesDone ? 0 : settings.endLines;
    const page = { paper, title: payload.title, zoom, endLines };
    if (!settings.silent) {
      handOver(job);
      return printing.dialog(printDocument(payload.html, page)); // what the user chose there, nobody can tell
    }
    const widthPx = roomWidthPx(paper);
    return laidOut(printDocument(payload.html, { ...page, widthPx }), widthPx, async (document) => {
      const problem = printerCheck(await listPrinters(printing), deviceName);
      if (problem) throw new PrintError(problem);
      handOver(job);
      await silentPrint(printing, document, deviceName, paper);
    });
  };
}
