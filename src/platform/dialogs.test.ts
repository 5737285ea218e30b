import { expect, test } from 'vitest';
import { createDialogs } from './dialogs.ts';

test('where no box opens, a question is answered by what cancels it, but nobody has refused to save', async () => {
  const told: string[] = [];
  const dialogs = createDialogs({
    windows: { all: () => [], linkOf: () => null, onLink: () => () => {} },
    openSmall: () => Promise.reject(new Error('no window')),
    notices: { strip: () => Promise.reject(new Error('no window to show it in')) },
    run: () => Promise.reject(new Error('not asked')),
    native: null,
    ownSaveBox: true,
    options: { title: 'Shop', icon: '', log: (event) => told.push(event) },
  });
  expect(await dialogs.box(null, { type: 'question', message: 'Close?', buttons: ['Close', 'Stay'], cancelId: 1 })).toBe(1);
  await expect(dialogs.save(null, { title: 'Save', defaultPath: 'a.csv', filters: [] })).rejects.toThrow('no window');
  expect(told).toEqual(['box.notShown', 'box.notShown']);
});
