import { setImmediate as settled } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { NO_UPDATE, standInUpdates } from '../../../test/support/updateBridge.ts';
import type { PageEventDetails } from '../base/pageEvents.ts';
import { createAboutDesk } from './aboutDesk.ts';
import { updateBannerState } from './bannerState.ts';
import { createUpdateDesk } from './updateDesk.ts';
import { createWhatsNewDesk } from './whatsNewDesk.ts';
import { sanitizeWhatsNew } from './whatsNewNotes.ts';

const log = () => undefined;
const NEW = { available: true, version: '2.1.0' };
const READY = { readyVersion: '2.1.0', graceEndsAt: 1 };

test.each([
  [{}, null],
  [{ available: true }, null],
  [NEW, { textKey: 'desktop.updateAvailable', action: 'download', must: false, canWait: true }],
  [
    { ...NEW, mustUpdate: true },
    { textKey: 'desktop.updateMust', must: true, canWait: true },
  ],
  [
    { ...NEW, percent: 37.6 },
    { textKey: 'desktop.updateDownloading', action: null, percent: 38 },
  ],
  [
    { ...NEW, percent: 37.6, blocksNewBills: true },
    { textKey: 'desktop.updateBlocks', action: 'download', canWait: false },
  ],
  [
    { ...NEW, ...READY },
    { textKey: 'desktop.updateReady', action: 'restart', graceEndsAt: 1 },
  ],
  [
    { ...READY, blocksNewBills: true },
    { textKey: 'desktop.updateReady', must: true, canWait: false, graceEndsAt: null },
  ],
])('the update status %j shows the banner %j', (status, banner) => {
  const shown = updateBannerState({ ...NO_UPDATE, ...status }, new Set());
  if (banner === null) expect(shown).toBeNull();
  else expect(shown).toMatchObject(banner);
});

test('"Later" hides an update until another version comes or new bills need it', async () => {
  const { updates, tell, watchers } = standInUpdates({ get: async () => ({ ...NO_UPDATE, ...NEW, downloadUrl: null }) });
  const desk = createUpdateDesk({ updates, log });
  const close = desk.open();
  await settled();
  const version = () => desk.view().banner?.version ?? null;
  expect(version()).toBe('2.1.0');
  desk.later();
  expect(version()).toBeNull();
  tell({ readyVersion: '2.1.0' });
  expect(version()).toBeNull();
  tell({ readyVersion: '2.1.0', blocksNewBills: true });
  expect(version()).toBe('2.1.0');
  tell({ available: true, version: '2.2.0' });
  expect(version()).toBe('2.2.0');
  close();
  expect(watchers()).toBe(0);
});

test('an answer that arrives after a newer status is ignored', async () => {
  const { updates, tell } = standInUpdates({ get: async () => ({ ...NO_UPDATE, ...NEW, downloadUrl: null }) });
  const desk = createUpdateDesk({ updates, log });
  desk.open();
  tell({ readyVersion: '2.2.0' });
  await settled();
  expect(desk.view().banner?.version).toBe('2.2.0');
});

test('release notes are cut to what a dialog can hold, and empty ones are dropped', () => {
  const many = Array.from({ length: 40 }, (_, at) => (at % 2 ? ` ${'x'.repeat(400)}` : ' '));
  const cut = sanitizeWhatsNew({ version: ' 2.1 ', notes: [...many, ...many], items: ['unread'], title: 7 });
  expect(cut).toMatchObject({ version: '2.1', title: '' });
  expect([cut?.items.length, cut?.items[0]?.length]).toEqual([30, 300]);
  for (const nothing of [
    null,
    { version: '2.1', notes: [' '] },
    { version: 'v2.1', items: ['a'] },
    { version: '2', items: ['a'] },
  ]) {
    expect(sanitizeWhatsNew(nothing)).toBeNull();
  }
});

/** Notes that arrive when the test says so. */
function slowNotes() {
  const asked: { version: unknown; answer: () => void }[] = [];
  const whatsNew = (version: unknown) =>
    new Promise<unknown>((resolve) => {
      asked.push({ version, answer: () => resolve({ version: version ?? '2.0.0', notes: ['Faster'] }) });
    });
  return { asked, whatsNew };
}

test('the release notes show once after an update, and count as seen when they are closed', async () => {
  const { asked, whatsNew } = slowNotes();
  const { updates, tell, openWhatsNew, seen } = standInUpdates({ whatsNew });
  const desk = createWhatsNewDesk({ updates, log, events: { on: () => () => undefined } });
  desk.open();
  tell({ showWhatsNew: '2.1.0' });
  tell({ showWhatsNew: '2.1.0', percent: 3 });
  tell({ showWhatsNew: '2.2.0' });
  for (const { answer } of asked) answer();
  await settled();
  expect(asked.map(({ version }) => version)).toEqual(['2.1.0', '2.2.0']);
  expect(desk.view()).toMatchObject({ notes: { version: '2.2.0' }, isAsked: false }); // it waits for a screen that doesn't sell
  await desk.close();
  expect([desk.view().notes, seen]).toEqual([null, ['2.2.0']]);

  openWhatsNew();
  asked.at(-1)?.answer();
  await settled();
  expect(desk.view()).toMatchObject({ notes: { version: '2.0.0' }, isAsked: true });
});

test('the About dialog tells the result of a search for updates or for release notes', async () => {
  const emitted: unknown[] = [];
  const events = { emit: (_: keyof PageEventDetails, detail: unknown) => void emitted.push(detail) };
  const { updates } = standInUpdates({
    checkNow: async () => ({ kind: 'ready', version: '2.1.0', current: '2.0.0', percent: null, must: false }),
  });
  const checks = createAboutDesk({ updates, events, log }, 'check');
  checks.open();
  expect(checks.view().isChecking).toBe(true);
  await settled();
  expect(checks.view()).toMatchObject({
    about: { version: '2.0.0', profile: 'prod' },
    isChecking: false,
    said: { textKey: 'desktop.updateReady', values: { version: '2.1.0' }, action: 'restart' },
  });
  await checks.whatsNew();
  expect(checks.view()).toMatchObject({ said: { textKey: 'desktop.noNotes' }, isDone: false });

  const broken = standInUpdates({ checkNow: () => Promise.reject(new Error('gone')) }).updates;
  const fails = createAboutDesk({ updates: broken, events, log }, null);
  await fails.check();
  expect(fails.view().said?.textKey).toBe('desktop.checkFailed');

  const noted = standInUpdates({ whatsNew: async () => ({ version: '2.0.0', notes: ['Faster'] }) }).updates;
  const news = createAboutDesk({ updates: noted, events, log }, 'whatsNew');
  news.open();
  await settled();
  expect([news.view().isDone, emitted]).toEqual([true, [{ version: '2.0.0', title: '', items: ['Faster'] }]]);
});
