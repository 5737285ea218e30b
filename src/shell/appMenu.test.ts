import { expect, it } from 'vitest';
import { type BoxOptions, openFake } from '../platform/index.ts';
import { createAppMenu, menuKeys } from './appMenu.ts';

it('menu commands are chosen in boxes, and run only for a signed-in user who answers in time', async () => {
  const platform = openFake();
  const done: string[] = [];
  let [at, isSignedIn] = [0, true];
  const press = (label: string) => (box: BoxOptions) => box.buttons.indexOf(label);
  const menu = createAppMenu({
    dialogs: platform.dialogs,
    appWindow: () => null,
    about: { version: '2.1.3', profile: 'uat', apiOrigin: 'https://uat.example' },
    ownerItems: [],
    isSignedIn: () => isSignedIn,
    openSyncProblems: () => done.push('problems'),
    printItems: () => [{ label: 'Test print', run: () => done.push('test print') }],
    updateItems: [],
    showApps: () => done.push('apps'),
    elapsed: () => at,
  });
  platform.answers.box.push(press('Desktop'), press('Test print'));
  await menu.open();
  platform.answers.box.push(press('Help'), press('About Zelmar POS'));
  await menu.open();
  platform.answers.box.push(press('Close'));
  await menu.open();
  expect(done).toEqual(['test print']);
  expect(platform.calls.at(-2)?.args[1]).toMatchObject({
    message: 'Zelmar POS 2.1.3',
    detail: 'Version 2.1.3 (uat)\nServer: https://uat.example',
  });
  const late = (label: string) => (box: BoxOptions) => {
    at += 60_000; // the till has locked itself while the box was open
    return box.buttons.indexOf(label);
  };
  platform.answers.box.push(press('Desktop'), late('Test print'));
  await menu.open();
  isSignedIn = false;
  platform.answers.box.push(press('Desktop'), press('Test print'));
  await menu.open();
  await menu.openSyncProblems();
  expect(done).toEqual(['test print']);
  expect(platform.calls.at(-1)?.args[1]).toMatchObject({ message: 'Please sign in first.' });
  isSignedIn = true;
  await menu.openSyncProblems();
  expect(done).toEqual(['test print', 'problems']);
});

it('only a development copy has keys for reload and the inspector, and a reload does not close the window', async () => {
  const keys = (isDevelopment: boolean) => menuKeys({ isDevelopment, openMenu() {}, openSyncProblems() {}, quit() {} });
  const codes = (isDevelopment: boolean) => keys(isDevelopment).map(({ code }) => code);
  expect(codes(false)).toEqual(['F11', 'F10', 'KeyU', 'KeyQ']);
  expect(codes(true)).toEqual([...codes(false), 'KeyR', 'KeyR', 'KeyI']);

  const platform = openFake();
  const window = await platform.windows.open({ url: 'app://till/', title: 'Till', width: 900, height: 500 });
  for (const { code, run } of keys(true)) if (code === 'KeyR' && run !== 'browser') run(window);
  expect(platform.calls.slice(-2)).toMatchObject([{ name: 'window.reload' }, { name: 'window.reload' }]);
});
