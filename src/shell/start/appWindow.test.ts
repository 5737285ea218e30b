import { beforeEach, expect, it } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { type FakePlatform, openFake, type Windows } from '../../platform/index.ts';
import { withAppTitle } from '../appDialogs.ts';
import { openAppWindow } from './appWindow.ts';

let platform: FakePlatform;
beforeEach(() => {
  platform = openFake();
});

const openWith = (open: Windows['open']) =>
  openAppWindow({
    windows: { open },
    options: { url: 'app://zelmar/index.html', title: '', width: 1, height: 1 },
    dialogs: withAppTitle(platform.dialogs),
    call: async () => null,
    tellStatus: () => {},
    onFocus: () => {},
    onCloseRequest: () => {},
    onClosed: () => {},
    clock: createManualTime().clock,
    log: () => {},
  });

it('a page that died while its window opened is loaded again like any other', async () => {
  const window = await openWith(async (options) => {
    const opened = await platform.windows.open(options);
    platform.emit(opened, 'crashed'); // before anybody listens
    return opened;
  });
  expect([window.dead, platform.calls.at(-1)?.name]).toEqual([false, 'window.reload']);
});

it('when the window cannot open, the start fails with a message for the user', async () => {
  const window = openWith(() => Promise.reject(new Error('net::ERR_FAILED')));
  await expect(window).rejects.toThrow('The app could not open its window: net::ERR_FAILED. Your bills are safe');
});
