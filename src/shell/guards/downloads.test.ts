import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, test } from 'vitest';
import { openFake } from '../../platform/index.ts';
import { createDownloads, DOWNLOAD_FOLDER_FILE, downloadPlan } from './downloads.ts';
import type { GuardProfile } from './guardProfile.ts';

const SHEET = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
const BLOB = 'blob:app://zelmar/5d2c';
const profile = (userDataDir: string): GuardProfile => ({
  name: 'prod',
  apiOrigin: 'https://api.shop.example',
  apiBasePath: '',
  pushEnabled: true,
  allowedOrigins: ['https://api.shop.example'],
  userDataDir,
  storeBase: '',
  imageOrigins: [],
  paymentOrigins: [],
  downloadOrigins: [],
  otherApps: [],
});

describe('a file that a page offers', () => {
  test.each<[string, string, string, string, string]>([
    [BLOB, 'DayWise-2026-12-15', SHEET, 'DayWise-2026-12-15.xlsx', 'Excel workbook'],
    [BLOB, 'report.exe', 'application/pdf; x=1', 'report.exe.pdf', 'PDF document'],
    [BLOB, '../..\\a/b/bills.CSV', '', 'bills.CSV', 'CSV file'],
    [BLOB, ' ..a<b>:"|?*\u0000.csv. ', '', 'ab.csv', 'CSV file'],
    [BLOB, '', 'image/png', 'file.png', 'PNG image'],
    [BLOB, 'console.csv', '', 'console.csv', 'CSV file'],
    [BLOB, `${'a'.repeat(200)}.csv`, 'text/csv', `${'a'.repeat(140)}.csv`, 'CSV file'],
    ['data:text/plain,x', 'notes.txt', 'text/plain', 'notes.txt', 'Text file'],
    ['https://api.shop.example/r', 'r.pdf', '', 'r.pdf', 'PDF document'],
  ])('from %s, named %j, of the type "%s", is saved as %s', (url, name, mime, filename, type) => {
    expect(downloadPlan({ url, name, mime }, profile('/'))).toMatchObject({ ok: true, filename, filters: [{ name: type }] });
  });

  test.each<[string, string, string, string]>([
    ['nonsense', 'a.csv', '', 'invalid-url'],
    ['https://x.example/a.csv', 'a.csv', '', 'source-not-allowed'],
    ['blob:https://x.example/5d2c', 'a.csv', '', 'source-not-allowed'],
    ['blob:app://zelmar.example/5d2c', 'a.csv', '', 'source-not-allowed'],
    ['file:///etc/passwd', 'a.txt', '', 'source-not-allowed'],
    [BLOB, 'report.exe', 'application/octet-stream', 'type-not-allowed'],
    [BLOB, 'page.html', 'text/html', 'type-not-allowed'],
    [BLOB, 'CON.csv', '', 'reserved-name'],
    [BLOB, 'con', 'text/csv', 'reserved-name'],
    [BLOB, 'lpt1.x.csv', '', 'reserved-name'],
  ])('from %s, named %j, of the type "%s", is refused: %s', (url, name, mime, reason) => {
    expect(downloadPlan({ url, name, mime }, profile('/'))).toEqual({ ok: false, reason });
  });

  it('with a hundred thousand blanks in its name is checked quickly', () => {
    const began = performance.now();
    const name = `a${' '.repeat(100_000)}b.csv`;
    expect(downloadPlan({ url: BLOB, name, mime: 'text/csv' }, profile('/'))).toMatchObject({ ok: true, filename: 'a.csv' });
    expect(performance.now() - began).toBeLessThan(2000); // trimming the whole name would take many seconds
  });
});

describe('the folder of the last download', () => {
  let dir: string;
  beforeEach(async () => {
    dir = await mkdtemp(join(tmpdir(), 'downloads-'));
  });
  afterEach(() => rm(dir, { recursive: true, force: true }));

  it('is offered for the next one, in the next run too, while it exists', async () => {
    const offer = () => {
      const downloads = createDownloads({
        ...openFake(),
        appWindow: () => null,
        profile: profile(dir),
        downloadsDir: '/Downloads',
      });
      return { ...downloads, path: downloads.download({ url: BLOB, name: 'a.csv', mime: '' })?.defaultPath };
    };
    const first = join('/Downloads', 'a.csv');
    expect(offer().path).toBe(first);
    offer().downloaded('completed', join(dir, 'x.csv'));
    expect(offer().path).toBe(join(dir, 'a.csv'));
    for (const text of ['{"dir":"relative"}', JSON.stringify({ dir: join(dir, 'gone') }), '{"dir":', '[]']) {
      await writeFile(join(dir, DOWNLOAD_FOLDER_FILE), text);
      expect(offer().path).toBe(first);
    }
  });

  it('has a message when a file was refused or failed, but not when the user cancelled', () => {
    const desk = openFake();
    const downloads = createDownloads({ ...desk, appWindow: () => null, profile: profile(dir), downloadsDir: '/Downloads' });
    expect(downloads.download({ url: BLOB, name: 'a.exe', mime: '' })).toBeNull();
    downloads.downloaded('interrupted', null);
    downloads.downloaded('cancelled', null);
    expect(desk.calls.slice(1).map(({ args }) => args[1])).toMatchObject([
      { type: 'info', message: "This file can't be saved." },
      { type: 'warning', message: 'The file was not saved.' },
    ]);
  });
});
