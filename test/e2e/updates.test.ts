// A new version in the real program: asked for by the user, downloaded while bills are sold, resumed after a restart, and installed
// when the program starts. The installer is a small script that only records its arguments.

import { once } from 'node:events';
import fs from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { startProgram } from '../../scripts/programs.ts';
import { askTill, signInAt } from '../support/tillPage.ts';
import { openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 60_000 }; // for a busy computer
const MIB = 1024 * 1024;
const installer = Buffer.concat([Buffer.from('#!/bin/sh\necho "$@" >> "$0.called"\nexit\n'), Buffer.alloc(2 * MIB, '#')]);
const bill = createBillMaker();

const checkNow = async (till: Till) => Object(await till.page().evaluate('zelmarDesktop.update.checkNow()')).kind;
const status = async (till: Till) => Object(await till.page().evaluate('zelmarDesktop.update.get()'));
const sell = (till: Till) => askTill(till.page(), 'POST', '/v3/Sales/Order/Create', bill([['milk', 1]]));

// The installer is a shell script here, which Windows does not run.
test.skipIf(process.platform === 'win32')(
  'an update is installed when the program starts, and a failed installer leaves a working till',
  async () => {
    const till = await openTill();
    const release = { version: '9.0.0', installer: installer.toString('base64') };
    await till.cloud.steer('POST', '/release', release);
    await till.cloud.steer('POST', '/faults', { match: { path: '/updates/Zelmar*' }, skip: 4, times: 1, do: { kind: 'hang' } });
    await signInAt(till.page());
    await expect.poll(() => checkNow(till), PATIENCE).toBe('downloading');

    const file = join(till.dataDir, 'updates/9.0.0/Zelmar-POS-Setup-9.0.0-x64.exe');
    const held = () => fs.statSync(`${file}.part`, { throwIfNoEntry: false })?.size;
    expect(await sell(till)).toMatchObject({ ok: true });
    await expect.poll(held, PATIENCE).toBe(MIB);
    await till.restart();
    expect(held()).toBe(MIB);
    await till.cloud.steer('DELETE', '/faults'); // the till may have ended before it asked for the piece that hangs
    await expect.poll(() => checkNow(till), PATIENCE).toBe('ready');
    expect(await status(till)).toMatchObject({ available: true, version: '9.0.0', readyVersion: '9.0.0' });

    fs.chmodSync(file, 0o755); // on Linux, a file needs this right to be run
    await till.pressClose();
    await till.ended();
    const program = startProgram('src/shell/main.ts', [], { env: till.env, stdio: ['ignore', 'pipe', 'inherit', 'ipc'] });
    expect(await once(program, 'exit')).toEqual([0, null]);
    const calls = () => fs.readFileSync(`${file}.called`, 'utf8');
    expect(calls()).toBe('/S --updated --force-run\n');

    await till.restart(); // the old version, with the same release ready
    expect(await sell(till)).toMatchObject({ ok: true });
    expect([calls(), (await status(till)).readyVersion]).toEqual(['/S --updated --force-run\n', '9.0.0']);
  },
);
