import { once } from 'node:events';
import fs from 'node:fs';
import net, { type Socket } from 'node:net';
import { win32 } from 'node:path';
import { Duplex } from 'node:stream';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { expect, onTestFinished, test } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { type PrinterHabits, startNetworkPrinter } from '../../../test/support/networkPrinter.ts';
import { drawerKickJob } from '../../rules/printing/escPosCommands.ts';
import { effectiveSettings, normaliseSettings } from './printerSettings.ts';
import {
  drawerTargetOf,
  MAX_JOB_BYTES,
  type PrinterFs,
  rawTargetOf,
  reasonOfCode,
  sendRaw,
  sendShare,
  sendTcp,
} from './transports.ts';

const receipt = Buffer.from('\x1b@one receipt\n'.repeat(20_000)); // 280 kB, as a long receipt has

async function printerWith(habits?: PrinterHabits) {
  const printer = await startNetworkPrinter(habits);
  onTestFinished(() => printer.stop());
  return printer;
}

/** The real network, with a list of the sockets that were opened. */
function watchedNet() {
  const sockets: Socket[] = [];
  const connect = ((options: net.NetConnectOpts) => {
    const socket = net.connect(options);
    sockets.push(socket);
    return socket;
  }) as typeof net.connect;
  return { net: { connect }, sockets };
}

const PIECE = 16 * 1024;

/**
 * The real network behind a slow connection: without it, the system would take a whole receipt before the printer reads a byte.
 */
function thinLine({ carries = true } = {}) {
  const lines: Duplex[] = [];
  const connect = ((options: net.NetConnectOpts) => {
    const socket = net.connect(options);
    const send = async (bytes: Buffer) => {
      for (let at = 0; at < bytes.length; at += PIECE) {
        await new Promise<void>((sent, failed) => {
          socket.write(bytes.subarray(at, at + PIECE), (error) => (error ? failed(error) : sent()));
        });
        await nextTurn();
      }
    };
    const line = new Duplex({
      read() {},
      write: (bytes: Buffer, _encoding, done) => {
        if (carries) send(bytes).then(() => done(), done);
      },
      final: (done) => void socket.end(done),
      destroy: (error, done) => {
        socket.destroy();
        done(error);
      },
    });
    socket.on('connect', () => line.emit('connect'));
    socket.on('error', (error) => line.destroy(error));
    lines.push(line);
    return line;
  }) as unknown as typeof net.connect;
  return { net: { connect }, lines };
}

test('a network printer gets every byte, and the next job does not wait for it to close the connection', async () => {
  const printer = await printerWith({ says: new Uint8Array([0x14, 0, 0, 0x0f]), closesLate: true });
  const watched = watchedNet();
  const time = createManualTime();
  const send = async (bytes: Uint8Array, longestMs: number) => {
    const sending = sendTcp(watched.net, printer, bytes, { timers: time.timers });
    await once(watched.sockets.at(-1)!, 'finish');
    await time.advance(longestMs);
    await sending; // if sending took longer, the next job and the drawer would wait
  };
  await send(receipt, 1000);
  await send(drawerKickJob(), 1);
  expect(Buffer.compare(await printer.whole(1), receipt)).toBe(0);
  const [socket] = watched.sockets;
  expect(socket?.destroyed).toBe(false);
  const closed = once(socket!, 'close');
  printer.hangUp();
  await closed;
});

test('a print job may be as long as a roll but not empty, and goes only to IP addresses of the local network', async () => {
  const printer = await printerWith();
  const watched = watchedNet();
  const send = (to: { host: string; port: number }, size = 1) => sendTcp(watched.net, to, new Uint8Array(size));
  const refused: [Promise<void>, object][] = [
    [send({ host: '8.8.8.8', port: 9100 }), { reason: 'not-configured', message: 'not a LAN address' }],
    [send({ host: 'localhost', port: 9100 }), { reason: 'not-configured' }],
    [send({ host: '127.0.0.1', port: 0 }), { reason: 'not-configured', message: 'bad port' }],
    [send({ host: '127.0.0.1', port: 65_536 }), { reason: 'not-configured' }],
    [send(printer, 0), { reason: 'io-error', message: 'nothing to print' }],
    [send(printer, MAX_JOB_BYTES + 1), { reason: 'io-error', message: 'job too large' }],
  ];
  for (const [sending, error] of refused) await expect(sending).rejects.toMatchObject(error);
  expect(watched.sockets).toEqual([]);
  await send(printer, MAX_JOB_BYTES);
  expect((await printer.whole(1)).length).toBe(MAX_JOB_BYTES);
});

test('a printer that is off, hangs up, takes no data or never connects is reported with a fitting reason', async () => {
  const time = createManualTime();
  const off = await startNetworkPrinter();
  await off.stop();
  const refused = { reason: 'unreachable', message: 'ECONNREFUSED', final: false };
  await expect(sendTcp(net, off, receipt)).rejects.toMatchObject(refused);

  for (const dropsQuietly of [false, true]) {
    const busy = await printerWith({ dropsAfter: 1, dropsQuietly }); // prints another till's receipt
    await expect(sendTcp(net, busy, receipt)).rejects.toMatchObject({ reason: 'io-error', final: false });
  }
  const breaking = await printerWith({ dropsAfter: 1000 });
  await expect(sendTcp(thinLine().net, breaking, receipt)).rejects.toMatchObject({ reason: 'io-error', final: false });

  const printer = await printerWith();
  const stuck = thinLine({ carries: false });
  const sending = sendTcp(stuck.net, printer, receipt, { timers: time.timers });
  const failed = expect(sending).rejects.toMatchObject({ reason: 'timeout', message: 'write timeout', final: false });
  await once(stuck.lines[0]!, 'connect');
  await time.advance(10_000);
  await failed;
  expect([stuck.lines[0]?.destroyed, time.waiting]).toEqual([true, 0]);

  const ends: string[] = [];
  const metres = new Uint8Array(3_000_000); // it prints for a minute and more
  const long = sendTcp(stuck.net, printer, metres, { timers: time.timers }).catch(({ message }) => void ends.push(message));
  await once(stuck.lines[1]!, 'connect');
  await time.advance(99_000);
  expect(ends).toEqual([]);
  await time.advance(1000);
  await long;
  expect(ends).toEqual(['write timeout']);

  const silent = { connect: (() => new net.Socket()) as typeof net.connect }; // never connects
  const waiting = sendTcp(silent, printer, receipt, { timers: time.timers });
  const unreachable = expect(waiting).rejects.toMatchObject({ reason: 'unreachable', message: 'connect timeout' });
  await time.advance(5000);
  await unreachable;
});

test('a busy printer that hangs up without a reset is noticed also when the computer is slow', async () => {
  const busy = await printerWith({ dropsAfter: 1, dropsQuietly: true });
  const failed = expect(sendTcp(net, busy, receipt)).rejects.toMatchObject({ reason: 'io-error', final: false });
  while (!busy.jobs()[0]?.length) await nextTurn();
  const until = performance.now() + 100;
  while (performance.now() < until); // nothing else runs meanwhile
  await failed;
});

test('a receipt counts as printed when the printer ends the connection with a reset', async () => {
  const printer = await printerWith({ endsWithReset: true });
  await sendTcp(net, printer, receipt);
  expect(Buffer.compare(await printer.whole(1), receipt)).toBe(0);
});

test('on Windows a receipt is written to the printer share as one file, and fails after 10 s when the share hangs', async () => {
  const time = createManualTime();
  const written: unknown[] = [];
  const shareFs = (write: PrinterFs['promises']['writeFile']): PrinterFs => ({ promises: { writeFile: write } });
  const options = { platform: 'win32', timers: time.timers } as const;
  // The path as Windows gets it.
  const taking = shareFs(async (path, bytes) => void written.push([win32.toNamespacedPath(String(path)), bytes]));
  await sendShare(taking, '//localhost/POS80', receipt, options);
  expect(written).toEqual([['\\\\.\\UNC\\localhost\\POS80', receipt]]);

  const refusing = (code?: string) => shareFs(() => Promise.reject(Object.assign(new Error('x'), code && { code })));
  const hanging = sendShare(
    shareFs(() => new Promise<void>(() => {})),
    '\\\\PC\\POS',
    receipt,
    options,
  );
  const refused: [Promise<void>, object][] = [
    [sendShare(taking, 'nonsense', receipt, { platform: 'linux' }), { reason: 'unsupported' }],
    [sendShare(taking, '\\\\PC\\a\\b', receipt, options), { reason: 'not-configured', message: 'bad share' }],
    [sendShare(taking, '\\\\PC\\POS', new Uint8Array(), options), { reason: 'io-error', message: 'nothing to print' }],
    [sendShare(refusing('ENOENT'), '\\\\PC\\POS', receipt, options), { reason: 'printer-not-found', message: 'ENOENT' }],
    [sendShare(refusing('EACCES'), '\\\\PC\\POS', receipt, options), { reason: 'io-error', message: 'EACCES' }],
    [sendShare(refusing(), '\\\\PC\\POS', receipt, options), { reason: 'io-error', message: 'share error' }],
    [hanging, { reason: 'timeout', message: 'share write timeout', final: false }],
    [sendRaw({ net, fs }, null, receipt), { reason: 'not-configured', message: 'no raw printer' }],
  ];
  const checked = refused.map(([sending, error]) => expect(sending).rejects.toMatchObject(error));
  await time.advance(10_000);
  await Promise.all(checked);
  expect([written.length, time.waiting]).toEqual([1, 0]);
});

test('an unknown error code counts as an input/output error', () => {
  expect(['ENOTFOUND', 'ETIMEDOUT', 'EBADNAME', 'EPIPE', 'constructor', null].map(reasonOfCode)).toEqual([
    'unreachable',
    'timeout',
    'printer-not-found',
    'io-error',
    'io-error',
    'io-error',
  ]);
});

const tcp = { type: 'tcp', host: '10.0.0.9', port: 9100 };
const bar = { type: 'share', share: '\\\\localhost\\BAR' };
test.each([
  [{ mode: 'tcp', host: '10.0.0.9', drawerShare: '\\\\localhost\\BAR' }, tcp, tcp],
  [{ mode: 'tcp', drawerShare: '\\\\localhost\\BAR' }, null, bar],
  [{ mode: 'share', share: '\\\\localhost\\BAR' }, bar, bar],
  [{ mode: 'share' }, null, null],
  [{ mode: 'os', host: '10.0.0.9', drawerShare: '\\\\localhost\\BAR' }, null, bar],
  [{ mode: 'dialog' }, null, null],
])('the settings %j decide where receipts and drawer pulses are sent', (file, receipts, drawer) => {
  const settings = effectiveSettings(normaliseSettings(file), {});
  expect([rawTargetOf(settings), drawerTargetOf(settings)]).toEqual([receipts, drawer]);
});
