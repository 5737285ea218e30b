import { tmpdir } from 'node:os';
import { expect, test } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { createDiskMonitor, DISK_CHECK_MS, DiskText, diskLevel, freeBytesOf, isDiskFullError } from './diskMonitor.ts';

test.each([
  [0, 'critical'],
  [52_428_799, 'critical'],
  [52_428_800, 'low'],
  [524_287_999, 'low'],
  [524_288_000, 'ok'],
  [null, 'unknown'],
  [Number.NaN, 'unknown'],
])('with %s free bytes the disk is %s', (bytes, level) => {
  expect(diskLevel(bytes)).toBe(level);
});

test.each([
  [{ code: 'SQLITE_FULL', message: '' }, true],
  [{ code: 'ENOSPC', message: '' }, true],
  [new Error('database or disk is full'), true],
  [new Error('There is not enough space on the disk.'), true],
  [{ errcode: 13, code: 'ERR_SQLITE_ERROR', message: 'x' }, true],
  [{ errno: 13, message: 'Disk FULL' }, true],
  [{ errno: 13, code: 'EACCES', message: 'permission denied' }, false],
  [{ code: 'SQLITE_BUSY', message: 'database is locked' }, false],
  [null, false],
])('the error %o means a full disk: %s', (error, full) => {
  expect(isDiskFullError(error)).toBe(full);
});

test('free bytes come from the real disk, and are unknown for a folder that is not there', async () => {
  expect(await freeBytesOf(tmpdir())).toBeGreaterThan(0);
  expect(await freeBytesOf('/no/such/folder')).toBeNull();
  expect(await freeBytesOf(tmpdir(), {})).toBeNull();
});

test('each change of level is reported once, at the start and every ten minutes, until the monitor is stopped', async () => {
  const time = createManualTime();
  const readings = [null, 300e6, 290e6, new Error('gone'), 10e6, 900e6];
  const reports: unknown[] = [];
  let checks = 0;
  const monitor = createDiskMonitor({
    dir: '/shop',
    timers: time.timers,
    freeBytes: async () => {
      const reading = readings[checks] ?? null;
      checks += 1;
      if (reading instanceof Error) throw reading;
      return reading;
    },
    onChange: (status) => {
      reports.push([status.level, status.text]);
      throw new Error('a listener that fails');
    },
  });
  monitor.start();
  monitor.start();
  await time.advance(2 * DISK_CHECK_MS);
  expect(monitor.status()).toEqual({ level: 'low', freeBytes: 290e6, text: DiskText.low });
  await time.advance(3 * DISK_CHECK_MS);
  expect(reports).toEqual([
    ['low', DiskText.low],
    ['critical', DiskText.critical],
    ['ok', null],
  ]);
  monitor.stop();
  await time.advance(5 * DISK_CHECK_MS);
  expect(checks).toBe(6);
});

test('a check that is asked for while another one runs gets the same result', async () => {
  let asked = 0;
  const monitor = createDiskMonitor({
    dir: '/shop',
    freeBytes: async () => {
      asked += 1;
      return 900e6;
    },
  });
  const [one, other] = await Promise.all([monitor.check(), monitor.check()]);
  expect([one, other, asked]).toMatchObject([{ level: 'ok' }, { level: 'ok' }, 1]);
});
