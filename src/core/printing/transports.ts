// Sends finished printer bytes without the system's drivers: over the shop's network, or to a Windows printer share. Both ways
// have time limits of their own, since the queue's short limit ends when sending begins. What a printer sends back is read and
// ignored: an unread byte would keep the socket open for ever.

import type * as nodeNet from 'node:net';
import { setImmediate as nextTurn, setTimeout as wait } from 'node:timers/promises';
import type { Timers } from '../../contracts/clock.ts';
import { FailReason } from '../../contracts/printing.ts';
import { backgroundTimers } from '../clock/backgroundTimers.ts';
import { errorCodeOf } from '../errorCode.ts';
import { type EffectiveSettings, isLanIPv4, normaliseShare, PrintMode } from './printerSettings.ts';
import { PrintError } from './printVocabulary.ts';

export type PrinterNet = Pick<typeof nodeNet, 'connect'>;

export interface PrinterFs {
  readonly promises: { writeFile(path: string, bytes: Uint8Array, o: { readonly signal: AbortSignal }): Promise<void> };
}

export interface TcpTarget {
  readonly type: 'tcp';
  readonly host: string;
  readonly port: number;
}

export interface ShareTarget {
  readonly type: 'share';
  readonly share: string;
}

export type RawTarget = TcpTarget | ShareTarget;

export interface RawRoads {
  readonly net: PrinterNet;
  readonly fs: PrinterFs;
  readonly platform?: NodeJS.Platform;
  readonly timers?: Timers;
}

export const CONNECT_TIMEOUT_MS = 5000;
export const WRITE_TIMEOUT_MS = 10_000;
export const MAX_JOB_BYTES = 48 * 1024 * 1024; // a whole roll of 80 m as a picture; a long receipt is about 300 kB
/**
 * How long to wait after the first bytes: a printer that is busy with another till's receipt may accept the connection, and reset
 * it only when they arrive.
 */
const BUSY_MS = 50;
/** The length of every job's first command, which resets the printer's settings. */
const FIRST_BYTES = 2;
/**
 * How long to wait for the printer to close the connection. Most do so at once when they have read everything, but some never do,
 * and a second copy or the drawer is waiting.
 */
const HANG_UP_MS = 1000;
/** The slowest printers print 5 to 8 cm a second, and take more bytes only when there is room in their memory. */
const SLOWEST_BYTES_PER_MS = 30;

const REASONS: Readonly<Record<string, FailReason>> = {
  ECONNREFUSED: FailReason.Unreachable,
  EHOSTUNREACH: FailReason.Unreachable,
  ENETUNREACH: FailReason.Unreachable,
  EHOSTDOWN: FailReason.Unreachable,
  ENOTFOUND: FailReason.Unreachable,
  ETIMEDOUT: FailReason.Timeout,
  ENOENT: FailReason.PrinterNotFound,
  EBADNAME: FailReason.PrinterNotFound,
  EINVAL: FailReason.PrinterNotFound,
};

export function reasonOfCode(code: string | null): FailReason {
  return (code !== null && Object.hasOwn(REASONS, code) && REASONS[code]) || FailReason.IoError;
}

function systemError(error: unknown, withoutCode: string): PrintError {
  const code = errorCodeOf(error);
  return new PrintError(reasonOfCode(code), code ?? withoutCode);
}

function checkBytes(bytes: Uint8Array): void {
  if (bytes.length === 0) throw new PrintError(FailReason.IoError, 'nothing to print');
  if (bytes.length > MAX_JOB_BYTES) throw new PrintError(FailReason.IoError, 'job too large');
}

/** The time limit for sending: a bill of a thousand lines is metres long. */
const timeToPrint = ({ length }: Uint8Array, atLeastMs: number) => Math.max(atLeastMs, Math.ceil(length / SLOWEST_BYTES_PER_MS));

export interface TcpLimits {
  readonly connectMs?: number;
  readonly writeMs?: number;
  readonly timers?: Timers;
}

/**
 * Resolves when the system has sent every byte and the printer has closed the connection, or has kept it open for a while: many
 * printers take one receipt at a time. A reset at the end is no error, since many end every receipt with one.
 */
export async function sendTcp(
  net: PrinterNet,
  { host, port }: Pick<TcpTarget, 'host' | 'port'>,
  bytes: Uint8Array,
  { connectMs = CONNECT_TIMEOUT_MS, writeMs = WRITE_TIMEOUT_MS, timers = backgroundTimers }: TcpLimits = {},
): Promise<void> {
  if (!isLanIPv4(host)) throw new PrintError(FailReason.NotConfigured, 'not a LAN address');
  const toPort = Number(port);
  if (!Number.isInteger(toPort) || toPort < 1 || toPort > 65_535) throw new PrintError(FailReason.NotConfigured, 'bad port');
  checkBytes(bytes);

  // Half-open, since some printers close their own side first and go on reading.
  const socket = net.connect({ host: host.trim(), port: toPort, noDelay: true, allowHalfOpen: true });
  let timer: unknown;
  try {
    await new Promise<void>((sent, failed) => {
      const limit = (ms: number, end: () => void) => {
        timers.clearTimeout(timer);
        timer = timers.setTimeout(end, ms);
      };
      limit(connectMs, () => failed(new PrintError(FailReason.Unreachable, 'connect timeout')));
      // This listener is never removed: a late error without one would end the process.
      socket.on('error', (error) => {
        if (!socket.writableFinished) failed(systemError(error, 'socket error'));
      });
      socket.once('close', sent);
      // After a drawer pulse of a few bytes, this is hardly any wait.
      socket.once('finish', () => limit(Math.min(HANG_UP_MS, timeToPrint(bytes, 0)), sent));
      socket.once('connect', async () => {
        limit(timeToPrint(bytes, writeMs), () => failed(new PrintError(FailReason.Timeout, 'write timeout')));
        const sendFirst = async (from: number) => {
          socket.write(bytes.subarray(from, from + FIRST_BYTES));
          await wait(BUSY_MS, undefined, { ref: false });
          await nextTurn(); // on a slow computer the timer may be late, and then runs before the printer's answer is read
          return from + FIRST_BYTES;
        };
        // Sent at once, the rest would count as delivered when the system has it, and a busy printer's reset would go unnoticed.
        let at = await sendFirst(0);
        // The printer has closed its own side, or the whole connection: only its answer to more bytes tells which.
        if (socket.readableEnded) at = await sendFirst(at);
        socket.end(bytes.subarray(at));
      });
      socket.resume();
    });
  } catch (error) {
    socket.destroy();
    throw error;
  } finally {
    timers.clearTimeout(timer);
  }
}

export interface ShareOptions {
  readonly platform?: NodeJS.Platform | undefined;
  readonly limitMs?: number;
  readonly timers?: Timers;
}

export async function sendShare(
  fs: PrinterFs,
  share: string,
  bytes: Uint8Array,
  { platform = process.platform, limitMs = WRITE_TIMEOUT_MS, timers = backgroundTimers }: ShareOptions = {},
): Promise<void> {
  if (platform !== 'win32') throw new PrintError(FailReason.Unsupported, 'printer shares need Windows');
  const path = normaliseShare(share);
  if (path === null) throw new PrintError(FailReason.NotConfigured, 'bad share');
  checkBytes(bytes);

  const stop = new AbortController();
  let timer: unknown;
  const tooLate = new Promise<never>((_, failed) => {
    timer = timers.setTimeout(
      () => {
        failed(new PrintError(FailReason.Timeout, 'share write timeout'));
        stop.abort();
      },
      timeToPrint(bytes, limitMs),
    );
  });
  try {
    await Promise.race([fs.promises.writeFile(deviceOf(path), bytes, { signal: stop.signal }), tooLate]);
  } catch (error) {
    throw error instanceof PrintError ? error : systemError(error, 'share error');
  } finally {
    timers.clearTimeout(timer);
  }
}

/** Node.js takes "\\\\PC\\POS80" for a folder and appends a backslash; it leaves a device path alone. */
const deviceOf = (share: string) => `\\\\.\\UNC${share.slice(1)}`;

export async function sendRaw(
  { net, fs, platform, timers = backgroundTimers }: RawRoads,
  target: RawTarget | null,
  bytes: Uint8Array,
): Promise<void> {
  if (!target) throw new PrintError(FailReason.NotConfigured, 'no raw printer');
  if (target.type === 'tcp') await sendTcp(net, target, bytes, { timers });
  else await sendShare(fs, target.share, bytes, { platform, timers });
}

type TargetSettings = Pick<EffectiveSettings, 'mode' | 'host' | 'port' | 'share' | 'drawerShare'>;

/** Where raw receipts go; null in the driver modes and while the settings are incomplete. */
export function rawTargetOf({ mode, host, port, share }: TargetSettings): RawTarget | null {
  if (mode === PrintMode.Tcp && host !== '') return { type: 'tcp', host, port };
  if (mode === PrintMode.Share && share !== '') return { type: 'share', share };
  return null;
}

/**
 * The drawer is connected to the receipt printer. When receipts go through a driver, that printer may be shared only for the
 * drawer's pulse.
 */
export function drawerTargetOf(settings: TargetSettings): RawTarget | null {
  return rawTargetOf(settings) ?? (settings.drawerShare === '' ? null : { type: 'share', share: settings.drawerShare });
}
