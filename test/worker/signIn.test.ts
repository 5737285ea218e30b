// Signing in, switching and signing out as the main process and the pages do it, against the sandbox cloud over HTTP and with a
// real encrypted file for each account.

import { randomUUID } from 'node:crypto';
import fs from 'node:fs';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { accountPaths, readLastAccount } from '../../src/core/session/accounts/accountKeyring.ts';
import { ORG_KEY } from '../../src/core/session/sessionHolder.ts';
import { RouterText } from '../../src/rules/routes/routerTexts.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import { recordOf, recordsOf } from '../../src/rules/values.ts';
import { toApiError } from '../../src/ui/base/api/apiError.ts';
import { EXPIRED, NOT_YET_VALID, SIGNED } from '../support/certificates.ts';
import { serveHttps } from '../support/loopback.ts';
import { type Computer, type ComputerOptions, DEVICE, openComputer } from '../support/openComputer.ts';

const ASHA = 'asha@banyan.example';
const RAVI = 'ravi@banyan.example';
const GROCERY = 101;
const KIOSK = 102;

const BUSY = { kind: 'status', http: 503, body: 'envelope' };

let cloud: Sandbox;
let computer: Computer;
/** Lets a test change the server's answers. */
let misread: ComputerOptions['misread'];
beforeEach(async () => {
  misread = undefined;
  cloud = await startSandbox({ seed: 0 });
  computer = await openComputer(cloud, { misread: (path, body) => misread?.(path, body) });
});
afterEach(async () => {
  await computer.close();
  await cloud.stop();
});

const fault = (deed: object, match: object = {}) => cloud.steer('POST', '/faults', { match, times: 0, do: deed });
const noFaults = () => cloud.steer('DELETE', '/faults');
const session = () => computer.runtime.accounts.core()?.session.get() ?? null;
const rows = () => computer.runtime.accounts.core()?.repos.outbox.listOpen() ?? [];
const handover = () => computer.runtime.gateway.handover;

/** The calls that reached the cloud. */
async function sent(path: string) {
  const calls = await cloud.steer('GET', '/requests');
  return recordsOf(calls).filter((call) => String(call.path).toLowerCase() === path.toLowerCase());
}

/** A record that waits to upload. */
async function addCustomer(displayName = 'Nila'): Promise<string> {
  const uuid = randomUUID();
  const body = { uuid, displayName, mobileNumberCountryCode: '91', mobileNumber: `98${Math.random().toString().slice(2, 10)}` };
  expect(await computer.ask('POST', '/v3/Customer/Create', body)).toMatchObject({ ok: true, data: { code: '0' } });
  return uuid;
}

const switchTo = (businessId: number) => computer.ask('POST', '/v1/Business/Switch', { businessId, channelDeviceId: DEVICE });
/** Discards as the main process does, which saves a copy between the two calls. */
async function discard(): Promise<unknown> {
  const prepared = recordOf(await computer.call('handoverDiscardPrepare', { confirmed: true }));
  if (prepared.ok !== true) return prepared;
  expect(prepared).toMatchObject({ token: expect.any(String), doc: { count: 1 } });
  return computer.call('handoverDiscardCommit', { token: prepared.token, exportFile: 'saved.json' });
}

const signOut = () => computer.ask('POST', '/v1/account/Signout', {});

describe('signing in', () => {
  it('with a password opens the account, which also opens offline after a restart', async () => {
    const reply = await computer.signIn(RAVI);
    expect(reply).toMatchObject({
      ok: true,
      data: { code: '0', detail: { token: expect.stringMatching(/^dsk:[\w-]{22}$/), listBusiness: [{ businessId: GROCERY }] } },
      meta: { source: 'network', accountChanged: true, resumed: false },
    });
    expect(session()).toMatchObject({ userId: 2, businessId: GROCERY, orgKey: 'banyan', channelDeviceId: DEVICE, roleId: 2 });
    expect(computer.events('account')).toEqual([{ changed: true, created: true }]);
    expect(computer.runtime.accounts.core()?.repos.kv.get('worker.timeZone')).toBe('Asia/Kolkata');

    await fault({ kind: 'offline' });
    await computer.restart();
    expect(await computer.call('sessionInfo')).toMatchObject({ signedIn: true, state: 'active', accountOpen: true });
    expect(await computer.ask('GET', '/v3/Customer/list')).toMatchObject({ ok: true });
    expect(await computer.signIn(RAVI)).toMatchObject({ ok: false, error: { code: 'NEEDS_INTERNET', retryable: true } });
    expect(session()?.state).toBe('active');
  });

  it('with a one-time code uses it once, however often Verify is pressed', async () => {
    const number = { countryCode: '91', mobileNumber: '9000000002' };
    const asked = await computer.ask('POST', '/v1/account/Register/MobileNumber', number);
    const { requestId } = recordOf(recordOf(asked.ok && asked.data).detail);
    const otp = recordOf(await cloud.steer('GET', '/codes'))[number.mobileNumber];
    const verify = (code: unknown) =>
      computer.ask('POST', '/v1/account/Register/verify', { requestId, otp: code, channelDeviceId: DEVICE });

    expect(await verify('no')).toMatchObject({ ok: true, data: { code: -1 } });
    expect(session()).toBeNull();
    const [first, second] = await Promise.all([verify(otp), verify(otp)]);
    expect(first).toMatchObject({ ok: true, data: { code: '0', detail: { token: expect.stringMatching(/^dsk:/) } } });
    expect(second).toEqual(first);
    expect(await verify(otp)).toEqual(first);
    expect(await sent('/v1/account/Register/verify')).toHaveLength(2);
    expect(session()).toMatchObject({ userId: 2 });
  });

  it.each([
    ['an authority that this computer does not know', SIGNED, 'UNABLE_TO_VERIFY_LEAF_SIGNATURE', RouterText.NOT_TRUSTED],
    ['a certificate from the future', NOT_YET_VALID, 'CERT_NOT_YET_VALID', RouterText.CHECK_CLOCK],
    ['a certificate of the past', EXPIRED, 'CERT_HAS_EXPIRED', RouterText.CHECK_CLOCK],
  ])('names %s as the problem, not the missing internet', async (_what, certificate, errorCode, words) => {
    const server = await serveHttps(certificate, (_request, reply) => reply.end('{}'));
    const behind = await openComputer({ ...cloud, origin: server.origin });
    const reply = await behind.signIn(RAVI);
    expect(reply.ok || toApiError(reply.error, { method: 'POST', url: '/v1/account/logonE' }, 'en').message).toBe(words);
    expect(behind.said).toContainEqual(['log', 'http', expect.objectContaining({ networkError: 'untrusted', errorCode })]);
    await Promise.all([behind.close(), server.stop()]);
  });

  it('opens no account for a wrong password or a blocked user', async () => {
    const refusals = [await computer.signIn(RAVI, { password: 'ravi-2468' }), await computer.signIn('joseph@banyan.example')];
    expect(refusals).toMatchObject([
      { ok: true, data: { code: 58, message: expect.stringContaining('Wrong') } },
      { ok: true, data: { code: 58, message: expect.stringContaining('blocked') } },
    ]);
    expect(fs.readdirSync(computer.dataDir)).toEqual([]);
    expect(await computer.ask('GET', '/v3/Customer/list')).toMatchObject({ ok: false, error: { message: 'Please sign in.' } });
    expect(await computer.ask('GET', '/v3/Nothing')).toMatchObject({ ok: false, error: { code: 'IPC_UNKNOWN_ROUTE' } });
  });

  it('is not needed for the list of countries, which always comes from the server', async () => {
    expect(await computer.ask('GET', '/v1/list/Country')).toMatchObject({ ok: true, meta: { source: 'network' } });
    await computer.signIn(RAVI);
    await fault({ kind: 'offline' });
    expect(await computer.ask('GET', '/v1/list/Country')).toMatchObject({ ok: false, error: { code: 'NEEDS_INTERNET' } });
  });

  it.each<[string, string, string, (detail: JsonRecord) => JsonRecord]>([
    ['a token of another shape', 'logonE', 'SIGNIN_INCOMPLETE', (detail) => ({ ...detail, token: 'no-organisation' })],
    ['a user without a business', 'logonE', 'NO_BUSINESS', (detail) => ({ ...detail, listBusiness: [] })],
    ['a user without an id', 'Profile', 'SIGNIN_INCOMPLETE', () => ({})],
  ])('opens no account for %s', async (_what, call, code, change) => {
    misread = (path, body) => (path.endsWith(call) ? { ...body, user: {}, detail: change(recordOf(body.detail)) } : undefined);
    expect(await computer.signIn(RAVI)).toMatchObject({ ok: false, error: { code, type: 'BUSINESS_ERROR' } });
    expect(fs.readdirSync(computer.dataDir)).toEqual([]);
  });

  it('tells a user that he has no business, even when his profile can’t be read', async () => {
    misread = (path, body) =>
      path.endsWith('logonE') ? { ...body, detail: { ...recordOf(body.detail), listBusiness: [] } } : undefined;
    await fault({ kind: 'code', code: 401, message: 'Please sign in again.' }, { path: '/v1/Manage/Profile' });
    expect(await computer.signIn(RAVI)).toMatchObject({ ok: false, error: { code: 'NO_BUSINESS' } });
  });

  it('as two users at once happens one after the other', async () => {
    const replies = await Promise.all([computer.signIn(RAVI), computer.signIn(ASHA)]);
    expect(replies).toMatchObject([{ ok: true }, { ok: true, meta: { accountChanged: true } }]);
    expect(session()).toMatchObject({ userId: 1 });
  });
});

describe('two accounts on one computer', () => {
  it('share the settings of the counter, but nothing else that the old page still stores', async () => {
    await computer.signIn(ASHA);
    const ofAsha = { 'heldOrders:101': '[{"holdId":7}]', 'posTables:101': '{}', posLanguage: 'hi' };
    misread = (path) => {
      if (path.endsWith('/Business/Setting')) void computer.call('kvWrite', { set: ofAsha, remove: ['favourites'] });
      return undefined;
    };
    expect(await computer.signIn(RAVI)).toMatchObject({ ok: true, meta: { accountChanged: true } });
    misread = undefined;
    expect(await computer.call('kvLoad')).toEqual({ posLanguage: 'hi' });
    await computer.call('kvWrite', { set: { 'heldOrders:101': '[]' } });
    expect(await computer.call('kvLoad')).toMatchObject({ 'heldOrders:101': '[]' });
  });

  it('share the restaurant’s tables and held bills, and a paid bill never comes back', async () => {
    const keep = (tables: string, bills: string) =>
      computer.call('kvWrite', { set: { 'posTables:101': tables, 'heldOrders:101': bills } });
    await computer.signIn(RAVI);
    await keep('["T1"]', '[{"holdId":1},{"holdId":2}]');
    await cloud.steer('POST', '/end-session', { userId: 2, how: '401' });
    await computer.ask('GET', '/v1/Business/Detail');
    await computer.signIn(ASHA);
    expect(await computer.call('kvLoad')).toEqual({
      'posTables:101': '["T1"]',
      'heldOrders:101': '[{"holdId":1},{"holdId":2}]',
    });
    await keep('["T1","T2"]', '[{"holdId":2}]');
    await signOut();
    computer.runtime.accounts.core()?.repos.kv.del(ORG_KEY); // as an older version left it, which didn't store the organisation
    await computer.restart();
    await computer.signIn(RAVI);
    expect(await computer.call('kvLoad')).toEqual({ 'posTables:101': '["T1","T2"]', 'heldOrders:101': '[{"holdId":2}]' });
    await keep('["T1","T2"]', '[]');
    await signOut();
    await computer.signIn(ASHA);
    expect(await computer.call('kvLoad')).toEqual({ 'posTables:101': '["T1","T2"]' });
  });

  it('share nothing when their shops have the same id in two organisations', async () => {
    await computer.signIn(RAVI);
    await computer.call('kvWrite', { set: { 'posTables:101': '["T1"]', 'heldOrders:101': '[{"holdId":1}]' } });
    misread = (path, body) => {
      const detail = recordOf(body.detail);
      if (path.endsWith('logonE'))
        return { ...body, detail: { ...detail, token: String(detail.token).replace('banyan', 'oak') } };
      return path.endsWith('Profile') ? { code: '0', user: { userId: 1 } } : undefined;
    };
    expect(await computer.signIn(ASHA)).toMatchObject({ ok: true });
    expect(session()).toMatchObject({ orgKey: 'oak', businessId: GROCERY });
    expect(await computer.call('kvLoad')).toEqual({});
  });

  it('have an encrypted file each', async () => {
    const files: string[] = [];
    for (const email of [RAVI, ASHA]) {
      await computer.signIn(email);
      await computer.call('kvWrite', { set: { note: `of ${email}`, posLanguage: 'ar' } });
      files.push(accountPaths(computer.dataDir, readLastAccount(fs, computer.dataDir) ?? '').dbFile);
    }
    await computer.signIn(RAVI);
    expect(await computer.call('kvLoad')).toEqual({ note: `of ${RAVI}`, posLanguage: 'ar' });
    expect(new Set(files).size).toBe(2);
    for (const file of files) {
      const written =
        fs.readFileSync(file).toString('latin1') + fs.readFileSync(`${file}-wal`, { flag: 'a+' }).toString('latin1');
      expect(written).not.toMatch(/SQLite format|@banyan/);
    }
  });

  it('can be changed only after the unsent items of the first are uploaded by its own login', async () => {
    await computer.signIn(RAVI);
    const uuid = await addCustomer();
    const refusal = await computer.signIn(ASHA);
    expect(refusal).toMatchObject({
      ok: false,
      error: {
        code: 'UNSENT_OTHER_ACCOUNT',
        message: expect.stringMatching(/^1 bill of the account signed in on this computer is not uploaded yet/),
        data: {
          unsent: 1,
          handover: {
            reason: 'accountSwitch',
            step: 'choose',
            userName: 'Ravi',
            lines: ['Other items: 1 · Ravi'],
            canDiscard: true,
          },
        },
      },
    });
    expect(session()).toMatchObject({ userId: 2 });
    expect(await computer.call('handoverUpload')).toMatchObject({
      ok: true,
      data: { detail: { token: expect.stringMatching(/^dsk:/) } },
      meta: { accountChanged: true, handoverDone: true },
    });
    expect(session()).toMatchObject({ userId: 1 });
    expect(await cloud.steer('GET', `/state?kind=customer&uuid=${uuid}`)).toMatchObject({ uuid });
  });

  it('can be changed without an upload when a copy is saved and the new user may discard the items', async () => {
    await computer.signIn(RAVI);
    const uuid = await addCustomer('Nila Rao');
    expect(await computer.signIn('meena@banyan.example')).toMatchObject({ ok: false, error: { code: 'UNSENT_OTHER_ACCOUNT' } });
    expect(await discard()).toEqual({ ok: false, code: 'NOT_ALLOWED' });
    await computer.signIn(ASHA);
    expect(await computer.call('handoverExport')).toMatchObject({
      doc: { businessId: GROCERY, appVersion: '1.2.3', items: [{ entityUuid: uuid, payload: { displayName: 'Nila Rao' } }] },
    });
    expect(await discard()).toMatchObject({
      ok: true,
      discarded: 1,
      next: { ok: true, data: { detail: { token: expect.stringMatching(/^dsk:/) } }, meta: { accountChanged: true } },
    });
    expect(session()).toMatchObject({ userId: 1 });
  });

  it('tell the page that the account has changed, even when the first sign-in failed after opening it', async () => {
    await computer.signIn(ASHA);
    await switchTo(KIOSK);
    await addCustomer();
    await cloud.steer('POST', '/end-session', { userId: 1, how: '401' });
    await computer.ask('GET', '/v1/Business/Detail');
    const { keyFile } = accountPaths(computer.dataDir, readLastAccount(fs, computer.dataDir) ?? '');
    fs.renameSync(keyFile, `${keyFile}.away`); // as if a virus scanner held it while the till starts
    await computer.restart();
    fs.renameSync(`${keyFile}.away`, keyFile);

    await fault({ kind: 'refuse', message: 'not now' }, { path: '/v1/Business/Switch' });
    expect(await computer.signIn(ASHA)).toMatchObject({ ok: false, error: { code: 'UNSENT_OTHER_ACCOUNT' } });
    await noFaults();
    expect(await computer.signIn(ASHA)).toMatchObject({ ok: true, meta: { accountChanged: true, resumed: true } });
    expect(await computer.signIn(ASHA)).toMatchObject({ ok: true, meta: { accountChanged: false } });
  });
});

describe('another business', () => {
  it('is opened only once everything is uploaded', async () => {
    await computer.signIn(ASHA);
    await addCustomer();
    expect(await switchTo(KIOSK)).toMatchObject({ ok: true, data: { detail: { token: expect.stringMatching(/^dsk:/) } } });
    expect([session()?.businessId, rows()]).toEqual([KIOSK, []]);

    await fault(BUSY, { path: '/v3/Customer/Create' });
    await addCustomer();
    await cloud.steer('DELETE', '/requests');
    expect(await switchTo(GROCERY)).toMatchObject({
      ok: false,
      error: {
        code: 'UNSENT_ROWS',
        message: expect.stringMatching(/^1 item of this business has not uploaded yet/),
        data: {
          unsent: 1,
          handover: { reason: 'businessSwitch', canDiscard: false, businessName: expect.stringContaining('Kiosk') },
        },
      },
    });
    expect(await sent('/v1/Business/Switch')).toEqual([]);
    expect(await discard()).toEqual({ ok: false, code: 'NOT_ALLOWED' });
    expect(await computer.call('handoverExport')).toMatchObject({ ok: true, doc: { businessId: KIOSK, count: 1 } });
    await noFaults();
    expect(await computer.call('handoverUpload')).toMatchObject({ ok: true, data: { done: true, handover: null } });
    expect(await switchTo(GROCERY)).toMatchObject({ ok: true });
  });

  it('uses its own number of decimals at once, before anything is pulled', async () => {
    const decimals = () => computer.runtime.accounts.core()?.moneyDecimals();
    await computer.signIn(ASHA);
    expect(decimals()).toBe(2);
    await switchTo(KIOSK);
    expect(decimals()).toBe(3);
    await fault({ kind: 'status', http: 500, body: 'html' }, { path: '/v1/Business/Setting' });
    await switchTo(GROCERY);
    expect(decimals()).toBe(2);
  });

  it('stays open when a pull of the old one is answered "signed out"', async () => {
    await computer.signIn(ASHA);
    await fault({ kind: 'slow', ms: 100, when: 'before' }, { path: '/v3/Synchronization/*' });
    await fault({ kind: 'slow', ms: 300, when: 'before' }, { path: '/v1/Manage/Profile' });
    const core = computer.runtime.accounts.core()!;
    core.scheduler.start(); // takes the account's lease, without which nothing is pulled
    const pulled = core.pull.runNow({ force: true });
    while ((await sent('/v3/Synchronization/MasterDataToMobile')).length === 0) await new Promise(setImmediate);
    expect(await switchTo(KIOSK)).toMatchObject({ ok: true });
    expect(await pulled).toMatchObject({ result: 'skipped', reason: 'superseded' });
    expect([session(), computer.events('sessionLost')]).toMatchObject([{ businessId: KIOSK, state: 'active' }, []]);
  });

  it('is opened again by the next sign-in when its items still wait', async () => {
    await computer.signIn(ASHA);
    await switchTo(KIOSK);
    await addCustomer();
    await cloud.steer('POST', '/end-session', { userId: 1, how: '401' });
    expect(await computer.ask('GET', '/v1/Business/Detail')).toMatchObject({ ok: false, error: { code: 'REAUTH_REQUIRED' } });
    expect(await computer.signIn(ASHA)).toMatchObject({
      ok: true,
      data: {
        detail: {
          token: expect.stringMatching(/^dsk:/),
          listBusiness: [
            { businessId: GROCERY, selected: false },
            { businessId: KIOSK, selected: true },
          ],
        },
      },
      meta: { resumed: true },
    });
    expect(session()).toMatchObject({ businessId: KIOSK, state: 'active' });
    await computer.call('syncNow');
    expect(rows()).toEqual([]);
  });

  it('is not opened when the server names another user', async () => {
    await computer.signIn(ASHA);
    misread = (path, body) => (path.endsWith('Profile') ? { ...body, user: { userId: 9 } } : undefined);
    expect(await switchTo(KIOSK)).toMatchObject({ ok: false, error: { code: 'SIGNIN_INCOMPLETE' } });
    expect(session()).toMatchObject({ userId: 1, businessId: GROCERY });
  });

  it('can’t be opened before a sign-in or after the session has ended', async () => {
    expect(await switchTo(KIOSK)).toMatchObject({ ok: false, error: { message: 'Please sign in.' } });
    await computer.signIn(ASHA);
    await cloud.steer('POST', '/end-session', { userId: 1, how: '1012' });
    expect(await switchTo(KIOSK)).toMatchObject({ ok: false, error: { code: 'REAUTH_REQUIRED' } });
    expect(session()?.state).toBe('terminated');
    expect(await computer.call('sessionInfo')).toMatchObject({ signedIn: false, ended: { title: 'You were signed out' } });
  });
});

describe('signing out', () => {
  it('closes the account on this computer, offline too', async () => {
    await computer.signIn(RAVI);
    expect(await signOut()).toMatchObject({ ok: true, data: { code: '0' }, meta: { source: 'network' } });
    expect([session(), computer.runtime.gateway.sessionRef()]).toEqual([null, null]);
    await computer.signIn(RAVI);
    await fault({ kind: 'offline' });
    expect(await signOut()).toMatchObject({ ok: true, data: { code: 0, message: 'Signed out on this computer.' } });
    expect(session()).toBeNull();
  });

  it('does not wait long for a silent server', async () => {
    await computer.signIn(RAVI);
    await fault({ kind: 'hang' }, { path: '/v1/account/Signout' });
    const startedAt = performance.now();
    expect(await signOut()).toMatchObject({ ok: true });
    expect(performance.now() - startedAt).toBeLessThan(15_000);
  });

  it('is refused until everything is uploaded', async () => {
    await computer.signIn(RAVI);
    await addCustomer();
    await fault(BUSY, { path: '/v3/Customer/Create' });
    expect(await signOut()).toMatchObject({
      ok: false,
      error: { code: 'UNSENT_ROWS', data: { unsent: 1, handover: { reason: 'signOut', canDiscard: false } } },
    });
    expect(await computer.call('handoverUpload')).toMatchObject({
      data: { done: false, handover: { step: 'uploadIncomplete', message: expect.stringMatching(/^Some items did not upload/) } },
    });
    expect(await computer.call('closeCheck')).toMatchObject({ unsent: 1, message: expect.stringMatching(/^1 item is not/) });
    await noFaults();
    expect(await computer.call('handoverUpload')).toMatchObject({ data: { done: true, signOutReady: true, handover: null } });
    expect(await signOut()).toMatchObject({ ok: true });
  });

  it('is allowed when the server has ended the session, and the items wait for their user', async () => {
    await computer.signIn(RAVI);
    await addCustomer();
    await cloud.steer('POST', '/end-session', { userId: 2, how: '401' });
    await computer.ask('GET', '/v1/Business/Detail');
    expect(await signOut()).toMatchObject({ ok: true, data: { message: expect.stringMatching(/Your saved bills are kept/) } });
    expect(session()?.state).toBe('reauth');
    expect(await computer.signIn(ASHA)).toMatchObject({ ok: false, error: { code: 'UNSENT_OTHER_ACCOUNT' } });
    expect(await computer.call('handoverUpload')).toMatchObject({
      data: { handover: { step: 'signInAsOwner', message: expect.stringMatching(/sign in with the account that made them/) } },
    });
    expect(await computer.signIn(RAVI)).toMatchObject({ ok: true, meta: { resumed: true } });
    expect(await computer.call('handoverState')).toMatchObject({ step: 'choose' });
    expect(await computer.call('handoverUpload')).toMatchObject({ ok: true, meta: { handoverDone: true } });
    expect(session()).toMatchObject({ userId: 1 });
  });

  it('is possible after the items are discarded, if the user may do that', async () => {
    await computer.signIn(ASHA);
    const uuid = await addCustomer();
    await signOut();
    expect(await computer.call('handoverExport')).toMatchObject({
      ok: true,
      count: 1,
      fileName: expect.stringMatching(/^unsent-items-101-\d{8}-\d{6}\.json$/),
    });
    expect(await discard()).toMatchObject({ ok: true, discarded: 1, next: { ok: true, data: { signOutReady: true } } });
    expect(rows()).toEqual([]);
    expect(computer.runtime.accounts.core()?.driver.get('SELECT deleted FROM entity_customer WHERE uuid = ?', [uuid])).toEqual({
      deleted: 1,
    });
    expect(await signOut()).toMatchObject({ ok: true });
    expect(handover().state()).toBeNull();
  });
});
