import { EventEmitter } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { openCipherSqlite } from '../storage/cipherSqlite.ts';
import { migrate } from '../storage/migrations.ts';
import { createMaintenanceThread, type MaintenanceThread, type MaintenanceThreadDeps } from './maintenanceThread.ts';
import { createSaleFlag, maintenanceBusy, saleStart, setMaintenanceBusy } from './saleFlag.ts';

const KEY = new Uint8Array(32).fill(7);
const MIB = 1024 * 1024;

describe('the real thread', () => {
  let dir: string;
  let sale: StorageDriver;
  let thread: MaintenanceThread;
  const flag = createSaleFlag(0);

  beforeEach(async () => {
    dir = mkdtempSync(join(tmpdir(), 'thread-'));
    sale = await openCipherSqlite(join(dir, 'till.db'), KEY);
    migrate(sale);
  });
  afterEach(async () => {
    await thread.close();
    sale.close();
    rmSync(dir, { recursive: true, force: true });
  });

  const start = (more: Partial<MaintenanceThreadDeps> = {}) => {
    const spec = sale.maintenanceSpec();
    if (!spec) throw new Error('a file database has a spec');
    thread = createMaintenanceThread({ spec, flag, quietMs: 0, ...more });
    return thread;
  };

  it('starts with the first call only, works on the same encrypted file, and ends with close', async () => {
    start().abort();
    expect(thread.started).toBe(false);
    const checkpoint = thread.checkpoint();
    expect(thread.stepsInFlight).toBe(1);
    expect(await checkpoint).toMatchObject({ ran: true, complete: true });
    expect([thread.stepsInFlight, thread.started]).toEqual([0, true]);
    expect(thread.lastWalBytes).toBe((await thread.walInfo()).walBytes);

    const backup = thread.backup(join(dir, 'copy.tmp'), { startIdleMs: 0 });
    expect(thread.copyInFlight).toBe(true);
    expect(await backup).toMatchObject({ ran: true, userVersion: 2 });
    await expect(thread.backup(join(dir, 'copy.db'))).rejects.toThrow('backup: bad target');

    await thread.close();
    await expect(thread.walInfo()).rejects.toMatchObject({ code: 'CLOSED' });
    expect(await thread.pullChunk({ op: 'gone', entity: 'product', items: [] })).toMatchObject({ ran: false, reason: 'closed' });
  });

  it('aborts a copy that has just been requested, and closes without waiting for a quiet till', async () => {
    start();
    saleStart(flag);
    const backup = thread.backup(join(dir, 'copy.tmp'));
    thread.abort();
    expect(await backup).toMatchObject({ ran: false, reason: 'aborted' });
    const steps = [thread.checkpoint(), thread.cleanupBatch({ cutoffMs: 0 })];
    await thread.close();
    expect(await Promise.all(steps)).toMatchObject([{ reason: 'busy' }, { reason: 'busy' }]);
  });

  it('fails every step when the key does not open the database', async () => {
    const events: unknown[] = [];
    const spec = { kind: 'encrypted', file: join(dir, 'till.db'), keyHex: '00'.repeat(32) } as const;
    start({ spec, log: (event, data) => events.push([event, data]) });
    expect(await thread.checkpoint()).toEqual({ ran: false, reason: 'error' });
    await expect(thread.walInfo()).rejects.toMatchObject({ code: 'DB_KEY_REJECTED' });
    expect(events).toEqual([['wal-checkpoint-failed', { message: expect.stringContaining('Local data locked') }]]);
  });
});

describe('the client', () => {
  class FakeThread extends EventEmitter {
    readonly sent: { id: number; op: string }[] = [];
    ended = false;
    postMessage(message: { id: number; op: string }) {
      this.sent.push(message);
    }
    answer(result: unknown) {
      this.emit('message', { id: this.sent.at(-1)?.id, ok: true, result });
    }
    ref() {}
    unref() {}
    async terminate() {
      this.ended = true;
      this.emit('exit');
    }
  }

  const createClient = () => {
    const threads: FakeThread[] = [];
    const events: unknown[][] = [];
    const timeouts: (() => void)[] = [];
    const flag = createSaleFlag();
    const client = createMaintenanceThread({
      spec: { kind: 'plain', file: 'till.db' },
      flag,
      log: (event, data) => events.push([event, data]),
      startThread: () => {
        const thread = new FakeThread();
        threads.push(thread);
        return thread;
      },
      timers: { setTimeout: (fn) => timeouts.push(fn), clearTimeout: () => {} },
    });
    return { client, threads, events, timeouts, flag };
  };

  it('fails for good after a crash, starts no second thread and clears the busy flag of the interrupted step', async () => {
    const { client, threads, events, flag } = createClient();
    const backup = client.backup('copy.tmp');
    setMaintenanceBusy(flag, true);
    threads[0]?.emit('error', new Error('out of memory'));
    threads[0]?.emit('exit');
    await expect(backup).rejects.toMatchObject({ code: 'MAINT_FAILED', cause: { message: 'out of memory' } });
    expect(await client.cleanupBatch({ cutoffMs: 0 })).toEqual({ ran: false, reason: 'error', deleted: 0 });
    expect([threads.length, client.copyInFlight, client.stepsInFlight]).toEqual([1, false, 0]);
    expect(maintenanceBusy(flag)).toBe(false);
    expect(events[0]).toEqual(['maintenance-thread-error', { message: 'out of memory' }]);
  });

  it('starts a new thread after one that ended by itself', async () => {
    const { client, threads } = createClient();
    const info = client.walInfo();
    threads[0]?.emit('exit');
    await expect(info).rejects.toMatchObject({ code: 'CLOSED' });
    const again = client.walInfo();
    threads[1]?.answer({ walBytes: 5 });
    expect(await again).toEqual({ walBytes: 5 });
  });

  it('logs one warning while the write-ahead log stays large, and a slow checkpoint', async () => {
    const { client, threads, events } = createClient();
    for (const mib of [130, 100, 140, 60, 130]) {
      const info = client.walInfo();
      threads[0]?.answer({ walBytes: mib * MIB });
      await info;
    }
    expect(events).toEqual([130, 130].map((mib) => ['wal-large', { walBytes: mib * MIB }]));
    const slow = client.checkpoint();
    threads[0]?.answer({ ran: true, ms: 100.6, log: 7, walBytes: 9 });
    await slow;
    expect(events.at(-1)).toEqual(['slow-checkpoint', { ms: 101, frames: 7, walBytes: 9 }]);
  });

  it('stops a thread that does not answer its close within five seconds', async () => {
    const { client, threads, timeouts } = createClient();
    const waiting = client.walInfo();
    const closed = client.close();
    expect([threads[0]?.sent.at(-1)?.op, threads[0]?.ended]).toEqual(['close', false]);
    timeouts[0]?.();
    await closed;
    await expect(waiting).rejects.toMatchObject({ code: 'CLOSED' });
    expect([threads[0]?.ended, client.started]).toEqual([true, false]);
  });
});
