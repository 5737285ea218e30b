import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import {
  currentVersionsOf,
  filterReleasesByPlatform,
  lastUpdatedOn,
  loadReleaseNotes,
  newestReleaseId,
  normaliseReleases,
  validateRelease,
} from './releaseNotes.ts';

const release = (change: object = {}) => ({
  id: 'faster-mornings',
  date: '2026-12-01',
  title: ' Faster mornings ',
  platforms: ['desktop', 'web'],
  new: [{ text: ' Opens at once ' }],
  ...change,
});

test.each([
  [{}, []],
  [{ id: 'Ab' }, ['id must be lower-case letters, digits and "-"']],
  [{ date: '2026-02-29' }, ['date must be a real day yyyy-MM-dd']],
  [{ date: '2028-02-29' }, []],
  [{ date: '2026-06-31', title: ' ' }, ['date must be a real day yyyy-MM-dd', 'title is empty']],
  [{ platforms: ['web', 'web', 'ios'] }, ['unknown platform "ios"', 'a platform is listed twice']],
  [{ author: 'Asha', fixed: 'all' }, ['unknown field "author"', 'fixed must be a list']],
  [{ new: [] }, ['has no items']],
  [
    { improved: [7, { text: '', platforms: ['android', 'ios'], coming: 1, by: 'x' }] },
    [
      'improved[0] is not an object',
      'improved[1] text is empty',
      'improved[1] platform "android" is not on the release',
      'improved[1] unknown platform "ios"',
      'improved[1] coming must be true or false',
      'improved[1] unknown field "by"',
    ],
  ],
])('a release with %j has the problems %j', (change, problems) => {
  expect(validateRelease(release(change))).toEqual(problems);
});

const releases = normaliseReleases({
  releases: [
    release({ id: 'older', date: '2026-01-02' }),
    release({ id: 'slip', date: '2027-01-01', new: [{ text: 'x', platforms: ['android'] }] }),
    release({ id: 'first-of-day', fixed: [{ text: 'Paper', platforms: ['desktop'] }], new: [{ text: 'Web', coming: true }] }),
    release({ id: 'second-of-day' }),
  ],
});

test('releases are listed newest first, without an invalid one', () => {
  expect(releases.map(({ id }) => id)).toEqual(['first-of-day', 'second-of-day', 'older']);
  expect(releases[1]).toMatchObject({
    title: 'Faster mornings',
    platforms: ['web', 'desktop'],
    groups: [{ key: 'new', items: [{ text: 'Opens at once', platforms: ['web', 'desktop'], coming: false }] }],
  });
});

test('each platform gets its own changes and the date of the last one', () => {
  expect(lastUpdatedOn(releases.slice(0, 1), 'web')).toBe('');
  expect(lastUpdatedOn(releases, 'desktop')).toBe('2026-12-01');
  expect(filterReleasesByPlatform(releases, 'android')).toEqual([]);
  expect(filterReleasesByPlatform(releases, 'web')[0]?.groups.map(({ key }) => key)).toEqual(['new']);
});

test.each([
  [() => Promise.reject(new TypeError('offline')), { ok: false, reason: 'network' }],
  [async () => new Response('', { status: 404 }), { ok: false, reason: 'http' }],
  [async () => new Response('<html>'), { ok: false, reason: 'json' }],
  [async () => Response.json({ releases: {} }), { ok: false, reason: 'json' }],
  [
    async () => Response.json({ releases: [], current: { web: '2.0', android: '2.0.130', ios: '1.0.0' } }),
    { ok: true, releases: [], current: { android: '2.0.130' } },
  ],
])('the release notes are loaded, or the reason is told: case %#', async (fetchFile, loaded) => {
  expect(await loadReleaseNotes(fetchFile, './release-notes.json')).toEqual(loaded);
  expect(newestReleaseId([])).toBe('');
});

test('the release notes beside the pages are valid and name this version', () => {
  const read = (path: string) => JSON.parse(readFileSync(path, 'utf8'));
  const file = read('src/ui/public/release-notes.json');
  expect(file.releases.flatMap(validateRelease)).toEqual([]);
  expect(currentVersionsOf(file).desktop).toBe(read('package.json').version);
});
