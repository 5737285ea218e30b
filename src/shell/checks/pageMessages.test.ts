import { describe, expect, it, test } from 'vitest';
import { MAX_KV_VALUE_CHARS } from '../../contracts/pageStorage.ts';
import {
  aboutInfoOf,
  checkNowReplyOf,
  cleanUpdateStatus,
  MAX_KV_SNAPSHOT_CHARS,
  MAX_PRINT_BYTES,
  validateKvDelta,
  validatePrintJob,
} from './pageMessages.ts';

describe('a print job', () => {
  const slip = { kind: 'test', html: '<p>Hello</p>' };

  it('gets default values for what the page left out', () => {
    const job = { ...slip, copies: 1, deviceName: '', silent: true, widthMm: null, drawer: false };
    expect(validatePrintJob(slip)).toEqual({ ok: true, job });
    expect(validatePrintJob({ ...slip, deviceName: null, widthMm: null })).toEqual({ ok: true, job });
    const own = { ...slip, copies: 5, deviceName: 'P'.repeat(256), silent: false, widthMm: 58, drawer: true };
    expect(validatePrintJob(own)).toEqual({ ok: true, job: own });
  });

  test.each<[string, unknown]>([
    ['not-an-object', [slip]],
    ['unknown-field', { ...slip, printer: 'P' }],
    ['kind', { ...slip, kind: 'Receipt' }],
    ['kind', { ...slip, kind: 'constructor' }],
    ['html', { ...slip, html: '' }],
    ['too-large', { ...slip, html: 'é'.repeat(MAX_PRINT_BYTES / 2 + 1) }],
    ['copies', { ...slip, copies: null }],
    ['copies', { ...slip, copies: 0 }],
    ['copies', { ...slip, copies: 6 }],
    ['copies', { ...slip, copies: 2.5 }],
    ['copies', { ...slip, copies: '2' }],
    ['deviceName', { ...slip, deviceName: 'P'.repeat(257) }],
    ['deviceName', { ...slip, deviceName: 'a\tb' }],
    ['silent', { ...slip, silent: null }],
    ['drawer', { ...slip, drawer: 1 }],
    ['widthMm', { ...slip, widthMm: 76 }],
  ])('is refused: %s', (reason, job) => {
    expect(validatePrintJob(job)).toEqual({ ok: false, reason });
  });

  it('may have a megabyte of markup', () => {
    expect(validatePrintJob({ ...slip, html: 'é'.repeat(MAX_PRINT_BYTES / 2) }).ok).toBe(true);
  });
});

describe('a write of the page storage', () => {
  const keys = (count: number) => Object.fromEntries(Array.from({ length: count }, (_, i) => [`k${i}`, '']));
  const long = 'x'.repeat(MAX_KV_VALUE_CHARS + 1);

  test.each<[string, unknown]>([
    ['not-an-object', null],
    ['set-not-an-object', { set: ['a'] }],
    ['remove-not-an-array', { remove: { a: 1 } }],
    ['too-many-keys', { set: keys(1500), remove: Array(501).fill('k0') }],
    ['value-not-a-string', { set: { a: 1, b: long } }],
    ['value-too-large', { set: { a: long, b: 1 } }],
    ['value-too-large', { set: { ['k'.repeat(1025)]: '' } }],
    ['remove-not-strings', { remove: ['a', null] }],
  ])('is refused whole: %s', (reason, delta) => {
    expect(validateKvDelta(delta)).toEqual({ ok: false, reason });
  });

  it('is passed on in its normal form, without unknown fields', () => {
    expect(validateKvDelta({ set: keys(1500), remove: Array(500).fill('k0') }).ok).toBe(true);
    expect(validateKvDelta({ clear: 'yes', set: null, token: 'x' })).toEqual({
      ok: true,
      delta: { clear: false, set: {}, remove: [] },
    });
    const odd = JSON.parse('{"set":{"__proto__":"held"}}');
    const checked = validateKvDelta(odd);
    expect(checked.ok && Object.entries(checked.delta.set)).toEqual([['__proto__', 'held']]);
  });

  it('is limited by what the storage will hold afterwards', () => {
    const value = 'x'.repeat(MAX_KV_SNAPSHOT_CHARS - 10);
    const full = { held: value }; // 6 characters remain
    expect(validateKvDelta({ set: { a: '12345' } }, full).ok).toBe(true);
    expect(validateKvDelta({ set: { a: '123456' } }, full)).toEqual({ ok: false, reason: 'snapshot-too-large' });
    expect(validateKvDelta({ set: { a: '123456' }, remove: ['held'] }, full).ok).toBe(true);
    expect(validateKvDelta({ set: { held: '123456' } }, full).ok).toBe(true);
    expect(validateKvDelta({ set: { a: '123456' }, clear: true }, full).ok).toBe(true);
  });
});

describe('what a page may know of an update', () => {
  it('has only known fields with valid values', () => {
    const nothing = {
      available: false,
      version: null,
      current: null,
      mustUpdate: false,
      checkedAt: null,
      downloadUrl: null,
      showWhatsNew: null,
      readyVersion: null,
      percent: null,
      blocksNewBills: false,
      graceEndsAt: null,
    };
    expect(cleanUpdateStatus('2.1.3')).toBeNull();
    expect(
      cleanUpdateStatus({
        available: 1,
        version: '2.1.3-beta',
        current: 'v2.1.3',
        mustUpdate: 'true',
        checkedAt: Number.NaN,
        downloadUrl: 'ftp://x/y',
        readyVersion: '10000.1',
        percent: 100.2,
        token: 'secret',
        path: '/home/x',
      }),
    ).toEqual(nothing);
    const status = {
      available: true,
      version: '2.1',
      current: '2.0.17',
      mustUpdate: true,
      checkedAt: 5,
      downloadUrl: 'HTTPS://shop.example/get',
      showWhatsNew: '2.0.17',
      readyVersion: '2.1',
      blocksNewBills: true,
      graceEndsAt: 9,
    };
    expect(cleanUpdateStatus({ ...status, percent: 49.5 })).toEqual({ ...status, percent: 50 });
    expect(cleanUpdateStatus({ downloadUrl: `https://x/${'y'.repeat(2039)}` })?.downloadUrl).toBeNull();
  });

  const auto = { enabled: true, target: '2.2', percent: 99.9, ready: { version: '2.3' }, belowMinimum: true };
  const server = { version: '2.4', mustUpdate: false };
  test.each([
    ['offline', null, { kind: 'offline', version: null, percent: null, must: false }],
    ['offline', { offline: true, server, auto }, { kind: 'offline', version: null, percent: null, must: false }],
    ['ready', { reply: { kind: 'ready' }, server, auto }, { kind: 'ready', version: '2.3', percent: null, must: true }],
    ['on its way', { reply: { kind: 'downloading' }, auto }, { kind: 'downloading', version: '2.2', percent: 99, must: true }],
    [
      'before its first byte',
      { reply: { kind: 'downloading' }, auto: { ...auto, percent: -3 } },
      { kind: 'downloading', version: '2.2', percent: 0, must: true },
    ],
    [
      'switched off',
      { reply: { kind: 'downloading' }, server, auto: { ...auto, enabled: false } },
      { kind: 'downloading', version: null, percent: null, must: false },
    ],
    [
      'on a page',
      { reply: { kind: 'download-page' }, server },
      { kind: 'download-page', version: '2.4', percent: null, must: false },
    ],
    ['unheard of', { reply: { kind: 'rollback' } }, { kind: 'failed', version: null, percent: null, must: false }],
  ])('includes the answer to a manual check: %s', (_, outcome, reply) => {
    expect(checkNowReplyOf(outcome, '2.1')).toEqual({ ...reply, current: '2.1' });
  });

  it('includes the version and the profile of the running program', () => {
    expect(aboutInfoOf('2.1.3', 'prod', true)).toEqual({ version: '2.1.3', profile: 'prod', bundled: true });
    expect(aboutInfoOf('2.1.3+x', 'staging', 'true')).toEqual({ version: null, profile: 'dev', bundled: false });
  });
});
