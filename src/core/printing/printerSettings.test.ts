import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import {
  DEFAULT_SETTINGS,
  effectiveSettings,
  isLanIPv4,
  normaliseSettings,
  normaliseShare,
  readSettings,
  SETTINGS_FILE,
  settingsProblems,
  writeSettings,
} from './printerSettings.ts';

const dir = fs.mkdtempSync(join(tmpdir(), 'printer-settings-'));
afterAll(() => fs.rmSync(dir, { recursive: true, force: true }));

test('only addresses of the local network are accepted for a printer', () => {
  const local = ['192.168.1.50', ' 10.0.0.7 ', '172.16.0.1', '172.31.255.255', '169.254.10.20', '127.0.0.1'];
  const others = [
    ...['8.8.8.8', '11.0.0.1', '172.15.0.1', '172.32.0.1', '192.169.1.1', '0.0.0.0', '169.253.1.1'],
    ...['192.168.001.5', '192.168.1.256', '192.168.1', '192.168.1.5.6', '0x7f.0.0.1', '١٠.0.0.1', '10.0.0.1\n.x'],
    ...['printer.local', 'localhost', '', 2130706433, null],
  ];
  expect(local.filter((host) => !isLanIPv4(host))).toEqual([]);
  expect(others.filter((host) => isLanIPv4(host))).toEqual([]);
});

test.each([
  ['//localhost/POS80', '\\\\localhost\\POS80'],
  [' \\\\192.168.1.9\\Bar printer 2 ', '\\\\192.168.1.9\\Bar printer 2'],
  ['\\\\COUNTER-1\\POS$', '\\\\COUNTER-1\\POS$'],
  ['\\\\PC\\a\\b', null],
  ['\\\\PC\\a..b', null],
  ['\\\\PC\\..', null],
  ['\\\\PC\\', null],
  ['\\\\.\\COM1', null],
  ['\\\\?\\C:', null],
  ['\\\\abcdefghij123456\\POS', null],
  ['\\\\1234\\POS', null],
  ['\\\\10.1\\POS', null],
  ['\\\\8.8.8.8\\POS', null],
  ['\\\\shop.example\\POS', null],
  ['C:\\receipts', null],
  [null, null],
])('the typed printer share %j is read as %j', (typed, share) => {
  expect(normaliseShare(typed)).toBe(share);
});

test('an invalid setting falls back to its default, and the valid ones stay', () => {
  const odd = {
    version: 7,
    mode: 'TCP',
    deviceName: 'A|B',
    host: 'printer.local',
    port: '80.5',
    share: 'x',
    paper: '80MM',
    cut: 'no',
    drawerConnected: 1,
    extra: true,
  };
  expect(normaliseSettings(odd)).toEqual(DEFAULT_SETTINGS);
  expect(normaliseSettings([odd])).toEqual(DEFAULT_SETTINGS);
  expect(normaliseSettings({ port: ' 9101 ', host: ' 192.168.1.50 ', deviceName: 'EPSON TM-T82 (Küche)', cut: false })).toEqual({
    ...DEFAULT_SETTINGS,
    port: 9101,
    host: '192.168.1.50',
    deviceName: 'EPSON TM-T82 (Küche)',
    cut: false,
  });
  expect([0, 65_536, 'x', '', true, null].map((port) => normaliseSettings({ port }).port)).toEqual(Array(6).fill(9100));
  expect(normaliseSettings({ deviceName: 'x'.repeat(201) }).deviceName).toBe('');
});

test('problems are listed in the order of the form, and an empty field counts as missing, not as wrong', () => {
  const problemsOf = (typed: unknown) => settingsProblems(normaliseSettings(typed), typed);
  expect(problemsOf({ mode: 'tcp' })).toEqual(["Enter the printer's network address."]);
  expect(problemsOf({ mode: 'tcp', host: '8.8.8.8', drawerShare: 'POS80', deviceName: 'a*' })).toEqual([
    "Use the printer's local network address (for example 192.168.1.50). Internet addresses are not allowed.",
    'The cash drawer share must look like \\\\COMPUTER\\SHARENAME.',
    'That printer name is not valid.',
  ]);
  expect(problemsOf({ mode: 'share' })).toEqual([
    'Enter the printer share as \\\\COMPUTER\\SHARENAME (for example \\\\localhost\\POS80).',
  ]);
  expect(problemsOf({ mode: 'os', host: '8.8.8.8', port: 0, paper: 'A5' })).toEqual([]);
});

test.each([
  [{}, {}, { paper: '80mm', zoom: 1, dots: 576, autoPrint: false, copies: 1, endLines: 0, silent: true, raw: false }],
  [{}, { 'RECEIPT.RECEIPTWIDTH': '58mm' }, { paper: '58mm', zoom: 1, dots: 384 }],
  [{ paper: '58mm' }, null, { receiptWidth: '80mm', zoom: 0.6667, dots: 384 }],
  [{ paper: '80mm' }, { 'RECEIPT.RECEIPTWIDTH': '58mm' }, { paper: '80mm', zoom: 1 }],
  [{ paper: '58mm' }, { 'RECEIPT.RECEIPTWIDTH': 'A4' }, { zoom: 1 }],
  [{}, { 'RECEIPT.NUMBEROFCOPIES': '9', 'printer.extraEndLines': '-3' }, { copies: 5, endLines: 0 }],
  [{}, { 'RECEIPT.NUMBEROFCOPIES': ' 3 ', 'printer.extraEndLines': '7' }, { copies: 3, endLines: 5 }],
  [{}, { 'RECEIPT.NUMBEROFCOPIES': '2.5', 'RECEIPT.AUTOPRINTRECEIPT': 'true' }, { copies: 1, autoPrint: false }],
  [{ mode: 'dialog' }, { 'RECEIPT.AUTOPRINTRECEIPT': '1' }, { silent: false, raw: false, autoPrint: true }],
  [
    {},
    { 'RECEIPT.AUTOPRINTRECEIPT': '1', businessSettings: '{"GENERAL.HOMESCREENLAYOUTTYPE":"2"}' },
    { autoPrint: false }, // that billing screen prints only on request, and the drawer must not wait for a receipt
  ],
  [{}, { 'RECEIPT.AUTOPRINTRECEIPT': '1', businessSettings: '{"GENERAL.HOMESCREENLAYOUTTYPE":1}' }, { autoPrint: true }],
  [{}, { 'RECEIPT.AUTOPRINTRECEIPT': '1', businessSettings: 'broken' }, { autoPrint: true }],
  [{ mode: 'share' }, {}, { silent: true, raw: true }],
  [{ drawerConnected: false }, {}, { kicksDrawerOnCashSale: false, kicksDrawerOnCashInOut: false }],
  [{ drawerConnected: true, openDrawerOnCashInOut: false }, {}, { kicksDrawerOnCashSale: true, kicksDrawerOnCashInOut: false }],
])('the settings file %j and the page keys %j together give the settings in force', (file, keys, inForce) => {
  expect(effectiveSettings(normaliseSettings(file), keys)).toMatchObject(inForce);
});

test('the settings file is read back as it was written; a broken file gives the defaults and is left alone', () => {
  const file = join(dir, 'new folder', SETTINGS_FILE);
  expect(readSettings(fs, file)).toEqual(DEFAULT_SETTINGS);
  const saved = writeSettings(fs, file, { mode: 'tcp', host: '10.0.0.9', junk: 1 }, dirname);
  expect(fs.readFileSync(file, 'utf8')).toBe(`${JSON.stringify(saved, null, 2)}\n`);
  expect(Object.keys(saved)).toEqual(Object.keys(DEFAULT_SETTINGS));
  expect(readSettings(fs, file)).toEqual(saved);
  expect(fs.readdirSync(dirname(file))).toEqual([SETTINGS_FILE]);

  fs.writeFileSync(file, `\uFEFF${JSON.stringify(saved)}`);
  expect(readSettings(fs, file)).toEqual(saved);
  for (const broken of ['', '{"mode": "tcp"', '[{"mode":"tcp"}]']) {
    fs.writeFileSync(file, broken);
    expect(readSettings(fs, file)).toEqual(DEFAULT_SETTINGS);
    expect(fs.readFileSync(file, 'utf8')).toBe(broken);
  }
});
