import { expect, test } from 'vitest';
import { openFake } from './fake.ts';

test('the fake platform lets a test play page, user and system, and records what the program asked', async () => {
  const p = openFake({ name: 'shop' });
  const told: string[] = [];
  p.messages.call('add', async (value, from) => [value, from.url, from.mainFrame]);
  p.messages.load('start', () => 'stored');
  p.windows.onAllClosed(() => told.push('all closed'));
  p.systemEnd.on('asked', () => told.push('asked'));
  p.systemEnd.on('ending', () => told.push('ending'));
  p.instance.onSecond(() => told.push('second'));

  const w = await p.windows.open({ url: 'app://shop/', title: 'Shop', width: 800, height: 600 });
  w.on('closeRequest', () => told.push('close?'));
  expect(await p.fromPage(w, 'add', { a: 1, b: undefined })).toEqual([{ a: 1 }, 'app://shop/', true]);
  expect(await p.fromPage(w, 'add', 2, 'app://shop/frame', false)).toEqual([2, 'app://shop/frame', false]);
  expect(await p.fromPage(w, 'start', null)).toBe('stored');
  await expect(p.fromPage(w, 'nobody', null)).rejects.toThrow('nobody');
  await expect(p.fromPage(w, 'add', new Map())).rejects.toThrow('not-serialisable');
  w.push('news', [1]);
  expect(p.pushed(w)).toEqual([{ channel: 'news', value: [1] }]);

  const box = { type: 'question', message: 'Go?', buttons: ['Stay', 'Go'], cancelId: 0 } as const;
  p.answers.box.push(1, (o) => o.buttons.length - 1);
  const answers = [p.dialogs.box(w, { ...box, buttons: [...box.buttons] }), p.dialogs.box(null, { ...box, buttons: ['a'] })];
  expect(await Promise.all(answers)).toEqual([1, 0]);
  expect(await p.dialogs.box(w, { ...box, buttons: ['a', 'b'], cancelId: 1 })).toBe(1);
  expect(await p.dialogs.save(w, { title: 'Save', defaultPath: 'x', filters: [] })).toBeNull();

  const document = await p.printing.document('<p>', 302, 1000);
  expect((await document.capture({ top: 0, height: 302, dots: 576 })).rgba).toHaveLength(576 * 576 * 4);
  p.answers.print.push('invalid device', 'paper jam');
  const paper = { width: 80, height: 100, margin: 0 };
  expect(await p.printing.print(document, 'x', paper)).toEqual({ end: 'invalid device', text: '' });
  expect(await p.printing.print(document, 'x', paper)).toEqual({ end: 'failed', text: 'paper jam' });

  expect(await p.keys.decrypt(await p.keys.encrypt('é'))).toBe('é');
  const sealed = await p.keys.encrypt('é');
  p.keyStore = 'locked';
  await expect(p.keys.decrypt(sealed)).rejects.toThrow('locked');

  p.systemEnd.hold('saving');
  p.systemEnds();
  p.systemEnd.hold(null);
  p.systemEnds();
  p.second();
  p.emit(w, 'closeRequest');
  await w.close();
  expect(w.gone).toBe(true);
  expect(p.windows.all()).toEqual([]);
  expect(told).toEqual(['asked', 'ending', 'second', 'close?', 'all closed']);
  expect(p.calls.slice(0, 3).map((c) => c.name)).toEqual(['open', 'windows.open', 'window.push']);
});
