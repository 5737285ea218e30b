// Makes one attempt to print a job. How it is printed depends only on this computer's settings at that moment, not on the
// content: as raw bytes to a receipt printer, through the system's driver, or in the print dialog.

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
  /** The same content in the own font of a raw printer. */
  readonly escpos?: Uint8Array | undefined;
  /** Opens the drawer at the end of the job. */
  readonly kick?: boolean;
  /** True when the markup contains the blank lines of this computer's settings already. */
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
  /** Throws when the job's time has run out, because it would be printed in addition to its repetition. */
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
    // The picture ends at its last printed line, so the blank lines at the end of the markup are missing in it.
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
      return printing.dialog(printDocument(payload.html, page)); // the dialog doesn't tell what the user has chosen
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
