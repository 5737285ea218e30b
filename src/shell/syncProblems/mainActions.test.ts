import { promises } from 'node:fs';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { fullStick } from '../../../test/support/fullStick.ts';
import { openTestShop, type TestShop } from '../../../test/support/openTestShop.ts';
import type { DesktopRequest, RouterReply } from '../../contracts/requests.ts';
import { SyncProblemsUrl } from '../../contracts/syncProblems.ts';
import { createWorkerServices } from '../../core/session/workerServices.ts';
import { createSyncProblemsHandlers } from '../../core/syncProblems/syncProblemsHandlers.ts';
import { type FakePlatform, openFake } from '../../platform/index.ts';
import { type MainActionContext, runMainAction } from './mainActions.ts';

let shop: TestShop;
let platform: FakePlatform;
let folder: string;
let refused: number;
let sent: DesktopRequest[];

beforeEach(async () => {
  shop = await openTestShop();
  platform = openFake();
  folder = await mkdtemp(join(tmpdir(), 'exports-'));
  sent = [];
  const bill = shop.sell({ receiptNumber: '1001' });
  const { outbox } = shop.repositories;
  refused = outbox.rowsOfEntity(bill)[0]!.id;
  outbox.markConflict(refused, { kind: 'Validation', message: 'No' });
});
afterEach(async () => {
  shop.close();
  await rm(folder, { recursive: true, force: true });
});

/** The data worker as the main process reaches it. */
function context(url: string, data?: unknown): MainActionContext {
  const { database, repositories, time, deps } = shop;
  const { moneyDecimals } = deps;
  const services = createWorkerServices({
    ...createSyncProblemsHandlers({ driver: database.driver, outbox: repositories.outbox, clock: time.clock, moneyDecimals }),
    router: { handle: () => Promise.reject(new Error('not for the router')) },
    kv: repositories.kv,
    outbox: repositories.outbox,
    getSession: () => shop.ask().session,
    profile: { name: 'dev', apiOrigin: '', pushEnabled: true },
    routeTable: [],
  });
  return {
    value: { method: 'POST', url, data },
    callWorker: (request) => {
      sent.push(request);
      return services.request({ req: request, confirmed: true });
    },
    dialogs: platform.dialogs,
    window: null,
    fs: promises,
    exportDir: join(folder, 'exports'),
  };
}
const discard = (data: unknown = { ids: [refused] }) =>
  runMainAction({ action: 'discardUnsent' }, context(SyncProblemsUrl.Discard, data));
const codeOf = (reply: RouterReply | null) => (reply && !reply.ok ? reply.error.code : null);
const left = () => shop.repositories.outbox.listOpen().length;

test('an export tells the page the name of the file, but not what is in it', async () => {
  platform.answers.save.push(join(folder, 'exports/for support'));
  const reply = await runMainAction({ action: 'exportSyncProblems' }, context(SyncProblemsUrl.Export));
  expect(reply).toEqual({ ok: true, data: { saved: true, fileName: 'for support.json', count: 1 } });
  const file = await readFile(join(folder, 'exports/for support.json'), 'utf8');
  expect(JSON.parse(file)).toMatchObject({ format: 'zelmar-pos-desktop/sync-problems@1', items: [{ type: 'Bill 1001' }] });
  expect(platform.calls.at(-1)?.args[1]).toMatchObject({
    defaultPath: join(folder, 'exports/sync-problems-1-20260105-090000.json'),
  });
});

test('a discard deletes items only once their copy is written', async () => {
  const file = join(folder, 'copy.JSON');
  platform.answers.save.push(file);
  expect(await discard()).toEqual({ ok: true, data: { discarded: 1, fileName: 'copy.JSON' } });
  expect([JSON.parse(await readFile(file, 'utf8')).count, left()]).toEqual([1, 0]);
});

test.each<[what: string, file: string | null, code: string]>([
  ['the box is cancelled', null, 'NOT_SAVED'],
  ['the name is no name', 'a\nb', 'NOT_SAVED'],
  ['the file cannot be written', 'missing/folder/a.json', 'SAVE_FAILED'],
])('nothing is discarded when %s', async (_what, file, code) => {
  platform.answers.save.push(file && join(folder, file));
  expect([codeOf(await discard()), left(), sent.length]).toEqual([code, 1, 1]);
});

test('when the copy does not fit on the disk, the older file stays and nothing is discarded', async () => {
  const file = join(folder, 'copy.json');
  await writeFile(file, 'of yesterday');
  platform.answers.save.push(file);
  const onStick = { ...context(SyncProblemsUrl.Discard, { ids: [refused] }), fs: fullStick };
  expect(codeOf(await runMainAction({ action: 'discardUnsent' }, onStick))).toBe('SAVE_FAILED');
  expect([await readFile(file, 'utf8'), left()]).toEqual(['of yesterday', 1]);
});

test('a Save box that can not open is reported as a failure, not as cancelled', async () => {
  const dialogs = { save: () => Promise.reject(new Error('no box')) };
  const reply = await runMainAction({ action: 'exportSyncProblems' }, { ...context(SyncProblemsUrl.Export), dialogs });
  expect(codeOf(reply)).toBe('SAVE_FAILED');
});

test('a page cannot commit a discard by itself', async () => {
  expect([codeOf(await discard({ commitToken: '' })), sent]).toEqual(['IPC_COMMIT_FROM_RENDERER', []]);
});

test.each([
  ['exportSyncProblems', 'EXPORT_FAILED'],
  ['discardUnsent', 'DISCARD_FAILED'],
])('%s without an answer of the worker changes nothing', async (action, code) => {
  const reply = await runMainAction({ action }, { ...context(SyncProblemsUrl.Export), callWorker: async () => null });
  expect([codeOf(reply), platform.calls.length]).toEqual([code, 1]);
});

test("the worker's own refusal reaches the page, and other requests are left alone", async () => {
  expect(codeOf(await discard({ ids: [] }))).toBe('SYNC_PROBLEMS_NO_ROWS');
  expect(await runMainAction({ action: 'resetLocalData' }, context('/'))).toBeNull();
  expect(await runMainAction(null, context('/'))).toBeNull();
});
