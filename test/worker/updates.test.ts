// A new version is published by the cloud, downloaded by the real data worker while bills are sold, and installed by the main
// process's updater. The installer is a small script that only records its arguments.

import { spawn } from 'node:child_process';
import fs from 'node:fs';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { afterEach, expect, it } from 'vitest';
import { AUTO_UPDATE_EVENT, type AutoUpdateStatus } from '../../src/contracts/autoUpdate.ts';
import { RpcType } from '../../src/core/rpc.ts';
import { verifyReleaseDir } from '../../src/core/updates/releaseFiles.ts';
import { createUpdater, startInstaller } from '../../src/shell/updates/updater.ts';
import { fastTime } from '../support/fastTime.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const MIB = 1024 * 1024;
const BILL = '/v3/Sales/Order/Create';
const installer = Buffer.concat([Buffer.from('#!/bin/sh\necho "$@" > "$0.called"\nexit\n'), Buffer.alloc(2 * MIB, '#')]);

let till: WorkerTill;
afterEach(() => till.close());

const autoStatus = () => till.payloadsOf(AUTO_UPDATE_EVENT).at(-1) as AutoUpdateStatus | undefined;

// The installer is a shell script here, which Windows does not run.
it.skipIf(process.platform === 'win32')(
  'an update is installed without losing a bill, and the new version runs afterwards',
  async () => {
    const time = fastTime(60);
    till = await openWorkerTill({ version: '2.0.4', time });
    const { cloud, home } = till;
    await cloud.steer('POST', '/release', {
      version: '2.0.5',
      installer: installer.toString('base64'),
      notes: [{ version: '2.0.5', title: 'Faster', items: ['Bills open at once'] }],
    });
    const half = { match: { path: '/updates/Zelmar*' }, skip: 4, times: 1, do: { kind: 'hang' } };
    await cloud.steer('POST', '/faults', half);
    await till.signIn();

    const bills: string[] = [];
    const sell = async () => {
      const bill = till.bill([['milk', 1]]);
      expect(await till.ask('POST', BILL, bill)).toMatchObject({ ok: true });
      bills.push(String(bill.uuid));
      await sleep(30); // two seconds on the till's clock
    };
    while ((autoStatus()?.percent ?? 0) < 40) await sell();
    await till.kill();
    const folder = join(home.dir, 'updates', '2.0.5');
    const file = join(folder, 'Zelmar-POS-Setup-2.0.5-x64.exe');
    const { size, ino } = fs.statSync(`${file}.part`);
    expect(size).toBe(MIB);
    await sell();
    await till.until(() => autoStatus()?.state === 'ready');
    expect(fs.statSync(file)).toMatchObject({ size: installer.length, ino }); // the download went on in the same file

    const steps: string[] = [];
    const updater = createUpdater({
      plan: { enabled: true, reason: 'dev-test', channel: 'stable' },
      rpc: till,
      verifyRelease: (dir) =>
        verifyReleaseDir(fs, dir, {
          keys: [{ id: 'test', key: cloud.updateKey }],
          appId: 'com.zelmar.pos.dev',
          channel: 'stable',
        }),
      canInstallNow: () => true,
      async shutdownWorker() {
        till.supervisor.stop();
        steps.push(JSON.stringify(await till.call(RpcType.Shutdown)));
      },
      async applyUpdate(program) {
        fs.chmodSync(program, 0o755); // on Linux, a file needs this right to be run
        await startInstaller(spawn, program);
        steps.push('installer runs');
      },
      quit: () => steps.push('quit'),
      restart: () => steps.push('restart'),
      log: () => {},
    });
    await sell();
    expect(await updater.install({ reason: 'shift-close' })).toEqual({ ok: true, version: '2.0.5', unsent: 0 });
    expect(steps).toEqual(['{"closed":true}', 'installer runs', 'quit']);
    expect(fs.readFileSync(`${file}.called`, 'utf8')).toBe('/S --updated --force-run\n');
    const copies = fs.globSync('**/backups/pre-update-*-v2.0.5.db', { cwd: home.dir });
    expect(copies).toHaveLength(1);

    const before = till;
    till = await openWorkerTill({ cloud, home, time, version: '2.0.5' });
    await till.until(async () => (await till.call(RpcType.UpdateCheck)) !== null);
    expect(await till.call(RpcType.UpdateGet)).toMatchObject({ available: false, showWhatsNew: '2.0.5' });
    await till.until(() => !fs.existsSync(folder) && autoStatus()?.state === 'idle');
    expect(autoStatus()).toMatchObject({ target: null, ready: null });
    for (const uuid of bills) expect(await till.onCloud('order', uuid)).not.toBeNull();
    await till.close();
    till = before;
  },
);
