import { beforeEach, expect, it } from 'vitest';
import { createManualTime, type ManualTime } from '../../../test/support/manualTime.ts';
import type { ApiAnswer, TransportRequest } from '../../contracts/transport.ts';
import { toAnswer } from '../net/apiAnswer.ts';
import { createUpdateCheck, type UpdateCheckDeps, type UpdateStatus } from './updateCheck.ts';

const HOUR = 3_600_000;
const note = (version: string, more = {}) => ({
  version,
  date: '2026-03-01',
  title: `New in ${version}`,
  items: ['Faster'],
  ...more,
});

let time: ManualTime;
let stored: Map<string, string>;
let asked: TransportRequest[];
let answer: () => ApiAnswer;

const http = (httpStatus: number, body: unknown) => () =>
  toAnswer({ httpStatus, headers: {}, bodyText: typeof body === 'string' ? body : JSON.stringify(body) }, 0);
const says = (data: object) => http(200, { code: '0', message: 'Success', data });

beforeEach(() => {
  time = createManualTime();
  stored = new Map();
  asked = [];
  answer = says({});
});

function start(currentVersion = '2.0.4', changes: Partial<UpdateCheckDeps> = {}) {
  const told: UpdateStatus[] = [];
  const check = createUpdateCheck({
    transport: {
      async send(request) {
        asked.push(request);
        return answer();
      },
    },
    store: { get: (key) => stored.get(key) ?? null, set: (key, value) => void stored.set(key, value) },
    currentVersion,
    profile: { name: 'prod', apiOrigin: 'https://api.zelmar.example' },
    isOnline: () => true,
    isBackingOff: () => false,
    channel: 'stable',
    language: () => 'hi',
    platform: 'win32-x64',
    linkHosts: ['zelmar.example'],
    clock: time.clock,
    timers: time.timers,
    onStatus: (status) => told.push(status),
    log: () => {},
    ...changes,
  });
  return { ...check, told };
}

it('the server is asked for updates after half a minute and then every four hours, and only changes are reported', async () => {
  const till = start();
  till.start();
  answer = says({ latestVersion: '2.0.5', minimumVersion: '2.0.5', downloadUrl: 'https://get.zelmar.example/pos' });
  await time.advance(30_000);
  expect(asked).toEqual([
    {
      method: 'GET',
      path: '/v1/AppUpdate/Desktop',
      params: { version: '2.0.4', channel: 'stable', platform: 'win32-x64', language: 'hi' },
      purpose: 'online',
      timeoutMs: 10_000,
    },
  ]);
  const checkedAt = time.clock.now();
  const status = {
    currentVersion: '2.0.4',
    profile: 'prod',
    channel: 'stable',
    updateAvailable: true,
    latestVersion: '2.0.5',
    minimumVersion: '2.0.5',
    mustUpdate: true,
    blocksSelling: false,
    downloadUrl: 'https://get.zelmar.example/pos',
    checkedAt,
    whatsNewPending: false,
    autoInstall: false,
  };
  expect(till.told).toEqual([status]);
  await time.advance(4 * HOUR);
  expect([asked.length, till.told.length]).toEqual([2, 1]);
  expect(start().status()).toEqual({ ...status, checkedAt: checkedAt + 4 * HOUR }); // after a restart, without the network
  till.stop();
  await time.advance(4 * HOUR);
  expect(asked).toHaveLength(2);
});

it('an unusable answer leaves the last good one in place', async () => {
  const till = start();
  answer = says({ latestVersion: '2.0.5', forceUpdate: true });
  await till.check();
  const before = till.status();
  for (const [status, body] of [
    [404, 'no such page'],
    [200, 'not json'],
    [200, { code: -1, latestVersion: '9.0.0' }],
    [500, { latestVersion: '9.0.0' }],
    [200, { latestVersion: 'latest', minimumVersion: '9.0.0' }],
  ] as const) {
    answer = http(status, body);
    expect(await till.checkNow()).toEqual({ checked: false, skipped: 'no-answer', status: before });
  }
  answer = http(200, { latestVersion: '2.0.6' }); // a plain body without an envelope
  expect(await till.checkNow()).toMatchObject({ checked: true, status: { latestVersion: '2.0.6', mustUpdate: false } });
});

it.each<[string, Partial<UpdateCheckDeps>]>([
  ['offline', { isOnline: () => false }],
  ['server-busy', { isBackingOff: () => true }],
  ['not-our-server', { profile: { name: 'dev', apiOrigin: 'https://api.zelmar.example' } }],
])('the server is not asked when the check is skipped as %s', async (skipped, changes) => {
  expect(await start('2.0.4', changes).checkNow()).toMatchObject({ checked: false, skipped });
  expect(asked).toEqual([]);
});

it('release notes become plain text, and only links to the maker’s own sites are kept', async () => {
  const linkOf = async (downloadUrl: string, changes: Partial<UpdateCheckDeps> = {}) => {
    answer = says({ latestVersion: '2.0.5', downloadUrl });
    return (await start('2.0.4', changes).check()).status.downloadUrl;
  };
  const dev = { profile: { name: 'dev', apiOrigin: 'http://localhost:5164' } } as const;
  expect(await linkOf('https://zelmar.example/a')).toBe('https://zelmar.example/a');
  expect(await linkOf('http://localhost:5164/a', dev)).toBe('http://localhost:5164/a');
  for (const url of [
    'http://zelmar.example/',
    'https://notzelmar.example/',
    'https://zelmar.example.evil.example/',
    'https://user@zelmar.example/',
    'http://localhost:5164/a',
    `https://zelmar.example/${'a'.repeat(500)}`,
  ]) {
    expect(await linkOf(url), url).toBeNull();
  }
  expect(await linkOf('https://zelmar.example/a', { linkHosts: [] })).toBeNull();

  const items = ['<b>Faster</b>\u0007', ' ', 5, 'x'.repeat(400), ...Array(30).fill('more')];
  answer = says({
    releaseNotes: [
      note('2.0.4', { title: ' <i>New</i> ', date: 'today', items, learnMoreUrl: 'https://evil.example' }),
      note('soon'),
    ],
  });
  const till = start();
  await till.check();
  const shown = till.whatsNew().note;
  expect(shown).toMatchObject({ title: 'iNew/i', date: '', learnMoreUrl: null, language: 'en' });
  expect([shown?.items[0], shown?.items[1]?.length, shown?.items.length]).toEqual(['bFaster/b', 300, 20]);
});

it('shows what is new once after an update, and not after a first install', async () => {
  answer = says({ latestVersion: '2.0.5', releaseNotes: [note('2.0.5'), note('2.0.4')] });
  const first = start();
  await first.check();
  expect(first.whatsNew()).toMatchObject({ pending: false, note: { title: 'New in 2.0.4' } });

  const updated = start('2.0.5');
  expect(updated.status().whatsNewPending).toBe(true);
  expect(start('2.0.5').status().whatsNewPending).toBe(true); // not seen yet
  expect(updated.markWhatsNewSeen()).toEqual({ ok: true });
  expect(updated.told).toMatchObject([{ whatsNewPending: false }]);
  expect(start('2.0.5').whatsNew()).toMatchObject({ pending: false, note: { title: 'New in 2.0.5' } });
});

it('the notes of the ten newest versions are kept, each in its latest wording', async () => {
  const till = start('2.0.9');
  answer = says({ releaseNotes: Array.from({ length: 9 }, (_, patch) => note(`2.0.${patch}`)) });
  await till.check();
  answer = says({ notes: note('2.0.8', { title: 'Told anew' }), latestVersion: '2.0.10' });
  await till.check();
  answer = says({ releaseNotes: [note('2.0.10'), note('2.0.9')] });
  await till.check();
  const notes = JSON.parse(stored.get('update.state') ?? '').notes.map(({ version, title }: Record<string, string>) => [
    version,
    title,
  ]);
  expect(notes).toHaveLength(10);
  expect(notes.slice(0, 3)).toEqual([
    ['2.0.10', 'New in 2.0.10'],
    ['2.0.9', 'New in 2.0.9'],
    ['2.0.8', 'Told anew'],
  ]);
  expect(till.status().latestVersion).toBe('2.0.10');
});
