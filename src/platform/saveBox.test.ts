import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { ProgramEnd } from './runProgram.ts';
import { createSaveBox } from './saveBox.ts';
import type { SmallWindow } from './smallWindow.ts';

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'save-'));
});
afterEach(() => rm(folder, { recursive: true, force: true }));

const SAVE = { title: 'Save', defaultPath: '/x/bill.pdf', filters: [{ name: 'PDF document', extensions: ['pdf'] }] };
const log = () => {};
const frame = async (title: string) => ({ title, icon: '', rtl: false });

/** A user who makes these tries: for each one he fills in folder and name and presses Save; then he closes the window. */
function userWho(tries: [folder: string, name: string][]) {
  const told: string[] = [];
  let at = -1;
  const window: SmallWindow = {
    fit: async () => {},
    raise: async () => {},
    close: async () => {},
    run: async (script) => {
      if (script.startsWith('tellProblem')) return told.push(script);
      if (!script.startsWith('nextPress')) return tries[at];
      at += 1;
      if (at >= tries.length) throw new Error('the page is gone');
      return 1;
    },
  };
  return { told, open: async () => window };
}

test('our own Save box creates folders, adds the file extension and asks before it replaces a file', async () => {
  const ask = createSaveBox({ frame, log, native: null, ownOnly: true, run: () => Promise.reject(new Error('not asked')) });
  const fresh = userWho([[join(folder, 'new/deep'), 'bill']]);
  expect(await ask(SAVE, fresh.open)).toBe(join(folder, 'new/deep/bill.pdf'));

  await writeFile(join(folder, 'old.pdf'), '');
  await mkdir(join(folder, 'dir.pdf'));
  const careful = userWho([
    [folder, ''],
    [folder, '../up.pdf'],
    [folder, 'dir.pdf'],
    [join(folder, 'old.pdf', 'below'), 'x.pdf'],
    [folder, 'old.pdf'],
    [folder, 'old.pdf'],
  ]);
  expect(await ask(SAVE, careful.open)).toBe(join(folder, 'old.pdf'));
  expect(careful.told.map((text) => text.includes('Replace'))).toEqual([false, false, false, false, true]);
  expect(await ask(SAVE, userWho([[folder, 'old.pdf']]).open)).toBe(null); // closed at the question whether to replace
});

test.each<[string, Partial<Record<string, Partial<ProgramEnd>>>, string | null]>([
  ['zenity', { zenity: { out: '/a/b c.pdf\n' } }, '/a/b c.pdf'],
  ['zenity, closed', { zenity: { code: 1 } }, null],
  ['kdialog alone', { kdialog: { out: '/k.pdf\n' } }, '/k.pdf'],
  ['none, so our own', {}, join(tmpdir(), 'own.pdf')],
])('the system’s Save box is used when there is one: %s', async (_, programs, path) => {
  const run = async (program: string): Promise<ProgramEnd> => {
    const end = programs[program];
    return { code: end ? 0 : 'missing', out: '', err: '', ...end };
  };
  const ask = createSaveBox({ frame, log, native: null, ownOnly: false, run });
  expect(await ask(SAVE, userWho([[tmpdir(), 'own.pdf']]).open)).toBe(path);
});

test('when Windows cannot open its Save box, our own opens instead', async () => {
  const told: string[] = [];
  const natives = [
    () => Promise.reject(new Error('GetSaveFileNameW failed with Windows error 12290.')),
    async () => null, // the user closed the box
  ];
  const run = () => Promise.reject(new Error('not on Windows'));
  const ends = natives.map((savePath) => {
    const ask = createSaveBox({ frame, log: (event) => told.push(event), native: { savePath }, ownOnly: false, run });
    return ask(SAVE, userWho([[folder, 'own.pdf']]).open);
  });
  expect(await Promise.all(ends)).toEqual([join(folder, 'own.pdf'), null]);
  expect(told).toEqual(['saveBox.notOpened']);
});
