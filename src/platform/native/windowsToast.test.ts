// Shows toasts through stand-ins for the Windows objects, laid out in memory like the real ones: a pointer to a table of
// functions.

import koffi from 'koffi';
import { expect, test } from 'vitest';
import type { Koffi } from './libraries.ts';
import { createToasts } from './windowsToast.ts';

const pointer = koffi.pointer('void');
const Method = koffi.proto('int32_t', [pointer, pointer, pointer]);
const POINTER_BYTES = 8;
const NOT_FOUND = 0x80070490 | 0; // what Windows says of a program without a shortcut

type Call = (argument: unknown, answer: unknown) => unknown;

/** Stands in for Windows. `setting` is the notification setting that it reports for our program; a negative one is an error. */
function openWindows(setting: number) {
  const texts: string[] = []; // their handle is their position, counted from 1
  const asked: string[] = [];
  let kept = 0; // number of objects and texts handed out and not released yet

  const textOf = (handle: unknown) => texts[Number(handle) - 1] ?? '';
  const giveBack: Call = () => {
    kept -= 1;
  };
  const object = (calls: Record<number, Call> = {}): unknown => {
    const table = koffi.alloc('void *', 10);
    for (const [place, call] of Object.entries({ 2: giveBack, ...calls })) {
      const answering = (_: unknown, argument: unknown, answer: unknown) => Number(call(argument, answer) ?? 0);
      koffi.encode(table, Number(place) * POINTER_BYTES, 'void *', koffi.register(answering, koffi.pointer(Method)));
    }
    const made = koffi.alloc('void *', 1);
    koffi.encode(made, 'void *', table);
    return made;
  };
  const giving =
    (value: unknown): Call =>
    (_, answer) => {
      kept += 1;
      koffi.encode(answer, 'void *', value);
    };
  const noting: Call = (text) => void asked.push(textOf(text));

  const notifier = object({
    6: () => void asked.push('shown'),
    8: (answer) => (setting < 0 ? setting : koffi.encode(answer, 'int32_t', setting)),
  });
  const manager = object({
    7: (id, answer) => {
      noting(id, null);
      giving(notifier)(id, answer);
    },
  });
  const factories = new Map([
    ['Windows.UI.Notifications.ToastNotificationManager', manager],
    ['Windows.UI.Notifications.ToastNotification', object({ 6: giving(object()) })],
  ]);
  const xml = object({ 0: giving(object({ 6: noting })) }); // one object serves as the text reader and as the document

  const make = (made: unknown[], value: unknown) => {
    kept += 1;
    made[0] = value;
    return 0;
  };
  const functions: Record<string, (first: unknown, second: unknown, made: unknown[]) => unknown> = {
    RoInitialize: () => 0,
    WindowsCreateString: (text, _, made) => make(made, BigInt(texts.push(String(text)))),
    WindowsDeleteString: giveBack,
    RoActivateInstance: (_, made) => make(made as unknown[], xml),
    RoGetActivationFactory: (name, _, made) => make(made, factories.get(textOf(name))),
  };
  const load = () => ({ func: (name: string) => functions[name] });
  return { toast: createToasts({ ...koffi, load } as unknown as Koffi), asked, kept: () => kept };
}

test.each([
  ['shown', 0, null],
  ['switched off by the user', 2, 'shows no notifications'],
  ['of a program without a shortcut', NOT_FOUND, 'error 2147943568'],
])('a Windows notification is shown or fails: %s', (_, setting, failure) => {
  const { toast, asked, kept } = openWindows(setting);
  const show = () => toast('com.shop', 'Shop', 'Tea & milk');
  if (failure === null) show();
  else expect(show).toThrow(failure);
  expect(asked).toEqual([expect.stringContaining('<text>Shop</text><text>Tea &amp; milk</text>'), 'com.shop', 'shown']);
  expect(kept()).toBe(0);
});
