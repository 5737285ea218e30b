// Finished printer bytes on their way past the system's drivers: over the shop's network, or into a Windows printer share.
// Each road ends within its own limits, since the queue no longer counts the time once bytes are on their way. What a printer
// sends back is thrown away, not left unread: an unread byte would keep the socket open for ever.

import type * as nodeNet from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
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
const BUSY_MS = 50; // many that are busy with another till's receipt take the line all the same, and hang up on the first bytes
const FIRST_BYTES = 2; // a whole command: each job begins with a reset of the printer
const HANG_UP_MS = 1000; // a printer that has read the whole receipt closes the line at once; some never do, and a second copy and the drawer wait
const SLOWEST_BYTES_PER_MS = 30; // 5 to 8 cm of paper a second: what has no room in the printer waits until the paper before it is out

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

/** A bill of a thousand lines is metres long. */
const timeToPrint = ({ length }: Uint8Array, atLeastMs: number) => Math.max(atLeastMs, Math.ceil(length / SLOWEST_BYTES_PER_MS));

export interface TcpLimits {
  readonly connectMs?: number;
  readonly writeMs?: number;
  readonly timers?: Timers;
}

/**
 * Done when the system has sent every byte, and the printer has hung up or keeps the line open: many take one receipt at a time. How it hangs
 * up says nothing, since many end every receipt with a reset.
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

  const socket = net.connect({ host: host.trim(), port: toPort, noDelay: true, allowHalfOpen: true }); // some end their own side first, and read on
  let timer: unknown;
  try {
    await new Promise<void>((sent, failed) => {
      const limit = (ms: number, end: () => void) => {
        timers.clearTimeout(timer);
        timer = timers.setTimeout(end, ms);
      };
      limit(connectMs, () => failed(new PrintError(FailReason.Unreachable, 'connect timeout')));
      // For good: a late error must find a listener.
      socket.on('error', (error) => {
        if (!socket.writableFinished) failed(systemError(error, 'socket error'));
      });
      socket.once('close', sent);
      socket.once('finish', () => limit(Math.min(HANG_UP_MS, timeToPrint(bytes, 0)), sent)); // a pulse for the drawer takes no time
      socket.once('connect', async () => {
        limit(timeToPrint(bytes, writeMs), () => failed(new PrintError(FailReason.Timeout, 'write timeout')));
        socket.write(bytes.subarray(0, FIRST_BYTES));
        await wait(BUSY_MS, undefined, { ref: false }); // the system would take all the rest, and nobody would know that it is on no paper
        socket.end(bytes.subarray(FIRST_BYTES));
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

/** Node.js takes "\\\\PC\\POS80" for a folder and puts a backslash behind it; a device it leaves alone. */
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

/** The drawer hangs on the receipt printer; in the driver modes that printer may be shared for the pulse alone. */
export function drawerTargetOf(settings: TargetSettings): RawTarget | null {
  return rawTargetOf(settings) ?? (settings.drawerShare === '' ? null : { type: 'share', share: settings.drawerShare });
}
