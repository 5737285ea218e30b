import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { type GuardedPage, openGuardedPage } from '../../test/support/guardedPage.ts';
import { DesktopChannel, HandoverChannel, IpcChannel, PrintIpcChannel } from '../contracts/channels.ts';
import type { DesktopBridge } from '../contracts/desktopBridge.ts';

const { DSK_INFO, DSK_REQUEST, DSK_KV_WRITE, DSK_SYNC } = IpcChannel;

/** The page's `window`: the functions below run in the page. */
declare const window: object;

// What the page does in its first line, and when it closes.
const SCRIPT = `
  const first = { greeting: localStorage.getItem('greeting'), session: sessionStorage.length };
  Object.assign(window, { first });
  addEventListener('beforeunload', () => localStorage.setItem('last words', 'said'));`;

let till: GuardedPage;
beforeAll(async () => {
  till = await openGuardedPage(SCRIPT);
});
afterAll(() => till?.close());
beforeEach(() => {
  till.heard.length = 0;
  till.answers.clear();
});

/** Runs in the page; the bridge comes as its first argument. */
async function inPage<A, T>(fn: (desktop: DesktopBridge, argument: A) => T | Promise<T>, argument?: A): Promise<T> {
  const run = `(${fn})(window.zelmarDesktop, ${JSON.stringify(argument)})`;
  return till.page.evaluate(run) as Promise<T>;
}
const reload = async () => {
  const loaded = new Promise<void>((resolve) => till.window.on('loaded', resolve));
  await till.page.evaluate('location.reload()').catch(() => {}); // interrupted by the reload
  await loaded;
};

test('the account’s storage is there before the page’s first line, and the page cannot replace it', async () => {
  expect(await till.page.evaluate('first')).toEqual({ greeting: 'hello', session: 0 });
  const kept = await inPage(() => {
    const own = localStorage;
    const tries = [
      () => Object.defineProperty(window, 'localStorage', { value: {} }),
      () => Reflect.deleteProperty(window, 'localStorage') || new Error('kept'),
      () => Object.defineProperty(own, 'getItem', { value: () => 'forged' }),
      () => Object.defineProperty(window, 'zelmarDesktop', { value: {} }),
    ];
    const outcomes = tries.map((attempt) => {
      try {
        return attempt() instanceof Error;
      } catch {
        return true;
      }
    });
    return [...outcomes, localStorage === own, localStorage.getItem('greeting'), Object.keys(localStorage).includes('length')];
  });
  expect(kept).toEqual([true, true, true, true, true, 'hello', false]);
});

test('a held bill is stored before the request that follows it', async () => {
  till.answers.set(DSK_REQUEST, () => ({ ok: true, data: { code: '0' } }));
  const reply = await inPage((desktop) => {
    localStorage.setItem('held', 'bill 2');
    localStorage.removeItem('greeting');
    return desktop.request({ method: 'GET', url: '/v3/Customer/list' });
  });
  expect(reply).toEqual({ ok: true, data: { code: '0' } });
  expect(till.heard).toEqual([
    [DSK_KV_WRITE, { clear: false, set: { held: 'bill 2' }, remove: ['greeting'] }],
    [DSK_REQUEST, { method: 'GET', url: '/v3/Customer/list' }],
  ]);
  expect(till.stored()).toEqual({ held: 'bill 2' });
});

test('a request arrives as JSON would send it, and a file with all its bytes', async () => {
  const sum = await inPage(async (desktop) => {
    const bytes = Uint8Array.from({ length: 100_000 }, (_, i) => i % 251);
    const at = new Date(0) as unknown as string;
    await desktop.request({ method: 'POST', url: '/v3/x', data: { at, odd: Number.NaN, list: [undefined], nobody: undefined } });
    await desktop.request({ method: 'POST', url: '/v3/y', data: { file: { name: 'a', bytes: bytes.buffer } } });
    await desktop.request({ method: 'POST', url: '/v3/y', data: { file: { name: 'a', bytes: bytes.subarray(1, 3) } } });
    return bytes.reduce((total, byte) => total + byte, 0);
  });
  const [body, whole, part] = till.heard.map(([, value]) => (value as { data: { file?: { bytes: { base64: string } } } }).data);
  expect(body).toEqual({ at: '1970-01-01T00:00:00.000Z', odd: null, list: [null] });
  const received = Buffer.from(whole?.file?.bytes.base64 ?? '', 'base64');
  expect([received.length, received.reduce((total, byte) => total + byte, 0)]).toEqual([100_000, sum]);
  expect([...Buffer.from(part?.file?.bytes.base64 ?? '', 'base64')]).toEqual([1, 2]);
});

test('another account’s storage is there before the answer that opened it', async () => {
  const openAccount = (owner: string) => async () => {
    await till.openAccount({ owner });
    return { ok: true, data: null, meta: { accountChanged: true } };
  };
  till.answers.set(DSK_REQUEST, openAccount('anna'));
  till.answers.set(HandoverChannel.UPLOAD, openAccount('ben'));
  till.answers.set(HandoverChannel.DISCARD, async () => ({ ok: true, discarded: 1, next: await openAccount('cleo')() }));
  const seen = await inPage(async (desktop) => {
    const owners: (string | null)[] = [];
    const look = () => {
      owners.push(localStorage.getItem('owner'), localStorage.getItem('held'));
      localStorage.setItem('held', 'bill of the one before');
    };
    await desktop.request({ method: 'POST', url: '/v1/Account/Login' }).then(look);
    await desktop.handover.upload().then(look);
    await desktop.handover.discard().then(look);
    desktop.flushStorage();
    await desktop.info(); // its answer shows that all earlier messages have arrived
    return owners;
  });
  expect(seen).toEqual(['anna', null, 'ben', null, 'cleo', null]);
  // After each answer, the page writes the new values back unchanged; what it has stored is sent before the next account opens.
  const order = till.heard.map(([channel]) => channel);
  const opened = [DSK_KV_WRITE, DSK_KV_WRITE];
  const { UPLOAD, DISCARD } = HandoverChannel;
  expect(order).toEqual([DSK_REQUEST, ...opened, UPLOAD, ...opened, DISCARD, ...opened, DSK_INFO]);
  expect(till.stored()).toEqual({ owner: 'cleo', held: 'bill of the one before' });
});

test('a pushed status reaches late listeners too, and a failing listener does not stop the others', async () => {
  const before = await inPage((desktop) => [desktop.unsentCount(), desktop.isPendingUpload('u1')]);
  expect(before).toEqual([0, false]);
  await inPage((desktop) => {
    const told: unknown[] = [];
    Object.assign(window, { told });
    desktop.onSync(() => {
      throw new Error('a broken screen');
    });
    desktop.onSync((status) => told.push(status.unsent));
    desktop.print.onStatus((status) => told.push(status.id));
    desktop.update.onStatus((status) => told.push(status.type));
  });
  till.window.push(DSK_SYNC, { unsent: 3, pendingBills: [{ uuid: 'u1', receiptNumber: 'R1' }], token: 'secret' });
  till.window.push(DSK_SYNC, 'nonsense');
  till.window.push(PrintIpcChannel.DSK_PRINT_STATUS, { id: 7 });
  till.window.push(DesktopChannel.UPDATE_STATUS, { available: true });
  till.window.push(DesktopChannel.UPDATE_STATUS, { type: 'openWhatsNew' });
  await expect.poll(() => till.page.evaluate('told')).toEqual([3, 7, 'status', 'openWhatsNew']);
  const after = await inPage((desktop) => {
    const late: unknown[] = [];
    const off = desktop.onSync((status) => late.push(status));
    off();
    desktop.update.onStatus((status) => late.push(status.type));
    const pending = [desktop.isPendingUpload('u1'), desktop.isPendingUploadReceipt('R1'), desktop.isPendingUpload('R1')];
    return { late: JSON.stringify(late), pending: [...pending, desktop.isPendingUpload(null)], unsent: desktop.unsentCount() };
  });
  expect(after).toMatchObject({ pending: [true, true, false, false], unsent: 3 });
  expect(after.late).toMatch(/"unsent":3.*"status"\]$/);
  expect(after.late).not.toContain('secret');
});

test('what the page stores last is there after a reload', async () => {
  await inPage(() => localStorage.setItem('draft', 'half a bill'));
  await reload();
  expect(till.stored()).toMatchObject({ draft: 'half a bill', 'last words': 'said' });
  expect(await inPage(() => [localStorage.getItem('draft'), sessionStorage.length])).toEqual(['half a bill', 0]);
});

test('the page finds no other way to the program than the bridge', async () => {
  const found = await till.page.evaluate(`(() => {
    const frame = document.body.appendChild(document.createElement('iframe'));
    const usual = new Set(Object.getOwnPropertyNames(frame.contentWindow));
    const added = Object.getOwnPropertyNames(window).filter((name) => !usual.has(name) && !/^\\d+$/.test(name));
    const inFrame = 'zelmarDesktop' in frame.contentWindow;
    frame.remove();
    const closed = (value) => typeof value === 'function' || (Object.isFrozen(value) && Object.values(value).every(closed));
    return { added, inFrame, closed: closed(zelmarDesktop), members: Object.keys(zelmarDesktop).join() };
  })()`);
  expect(found).toEqual({
    added: ['zelmarDesktop', 'first'],
    inFrame: false,
    closed: true,
    members: 'request,onSync,syncNow,info,unsentCount,isPendingUpload,isPendingUploadReceipt,flushStorage,print,update,handover',
  });
});

test('closing lets the page store its last bill', async () => {
  await inPage(() => localStorage.setItem('held', 'the last one'));
  await till.window.close();
  expect(till.stored()).toMatchObject({ held: 'the last one', 'last words': 'said' });
});
