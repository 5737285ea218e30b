import { expect, test } from 'vitest';
import { createDialogs } from './dialogs.ts';

test('when no box can open, the system shows the message, a question counts as cancelled, and saving fails', async () => {
  const told: string[] = [];
  const dialogs = createDialogs({
    windows: { all: () => [], linkOf: () => null, onLink: () => () => {} },
    openSmall: () => Promise.reject(new Error('no window')),
    notices: { strip: () => Promise.reject(new Error('no window to show it in')) },
    run: () => Promise.reject(new Error('not asked')),
    native: { savePath: () => Promise.reject(new Error('not asked')), tell: async (...words) => void told.push(...words) },
    ownSaveBox: true,
    options: { title: 'Shop', icon: '', log: (event) => told.push(event) },
  });
  const question = { message: 'Close?', detail: 'Two bills wait.', buttons: ['Close', 'Stay'], cancelId: 1 };
  expect(await dialogs.box(null, { type: 'question', ...question })).toBe(1);
  await expect(dialogs.save(null, { title: 'Save', defaultPath: 'a.csv', filters: [] })).rejects.toThrow('no window');
  expect(told).toEqual(['box.notShown', 'Shop', 'Close?\n\nTwo bills wait.', 'box.notShown']);
});
