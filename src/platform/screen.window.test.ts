import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { openScreen, type Screen } from '../../scripts/screen.ts';
import type { PageWindow } from './index.ts';
import { killPages, OUTER, once, openTestSite, type TestSite } from './testSite.ts';

const missing = ['Xvfb', 'openbox', 'wmctrl', 'xdotool'].filter((program) => !existsSync(`/usr/bin/${program}`));
if (missing.length > 0) console.warn(`No window was tested on a real screen: ${missing.join(', ')} is not installed here.`);

// What only a real window under a window manager shows: its frame, its close button, its focus and real keys.
describe.skipIf(missing.length > 0)('on a screen', () => {
  let screen: Screen;
  let site: TestSite;
  let window: PageWindow;
  const shortcuts: string[] = [];

  beforeAll(async () => {
    screen = await openScreen();
    process.env.DISPLAY = screen.display;
    delete process.env.ZELMAR_HEADLESS;
    const run = () => shortcuts.push('Ctrl+J');
    site = await openTestSite({}, { shortcuts: [{ code: 'KeyJ', ctrl: true, run }] });
    window = await site.open({ url: `${OUTER}/#/bills`, minWidth: 700, minHeight: 400 });
  });
  afterAll(async () => {
    await site?.platform.close();
    await screen?.close();
  });

  const type = (program: string, ...args: string[]) => execFileSync(program, args, { encoding: 'utf8' });
  const titles = () =>
    type('wmctrl', '-l')
      .trim()
      .split('\n')
      .map((line) => line.split(/\s+/).slice(3).join(' '));
  const report = () => {
    site.act(window, 'report');
    return site.heard('report') as Promise<Record<string, unknown>>;
  };

  test('the window has its size, the focus and no bar of the browser', async () => {
    expect(await report()).toMatchObject({ outerWidth: 900, innerWidth: 900, outerHeight: 500, innerHeight: 500 });
    await expect.poll(() => site.platform.windows.focused()).toBe(window);
    expect(titles()).toEqual(['Counter']);
  });

  test('keys type, run our shortcuts, and open nothing of the browser', async () => {
    type('xdotool', 'type', '8901234567894');
    type('xdotool', 'key', 'ctrl+n', 'ctrl+t', 'ctrl+shift+n', 'ctrl+p', 'ctrl+w', 'F12', 'ctrl+shift+i', 'F5', 'ctrl+j');
    await expect.poll(() => shortcuts).toEqual(['Ctrl+J']);
    expect(await report()).toMatchObject({ text: '8901234567894' });
    expect(titles()).toEqual(['Counter']);
  });

  test('zoom ends while the page is still usable', async () => {
    type('xdotool', 'key', ...Array(12).fill('ctrl+plus'));
    await expect.poll(report).toMatchObject({ innerWidth: 450 });
    type('xdotool', 'key', 'ctrl+0');
    await expect.poll(report).toMatchObject({ innerWidth: 900 });
  });

  test('a window that is drawn too small goes back to its smallest size', async () => {
    type('wmctrl', '-r', 'Counter', '-e', '0,50,60,300,200');
    await expect.poll(report, { timeout: 3000 }).toMatchObject({ outerWidth: 700, outerHeight: 400 });
  });

  test('a minimised window comes back with the focus', async () => {
    type('xdotool', 'getactivewindow', 'windowminimize');
    await expect.poll(() => site.platform.windows.focused()).toBe(null);
    await window.show();
    await expect.poll(() => site.platform.windows.focused()).toBe(window);
  });

  test('a killed page and a killed browser come back where they were', async () => {
    const [{ born }, crashed] = [await report(), once(window, 'crashed')];
    killPages(site.browserPid());
    await crashed;
    await window.reload();
    const reloaded = await report();
    expect(reloaded.born).not.toBe(born);

    const [died, loaded] = [once(window, 'crashed'), once(window, 'loaded')];
    process.kill(site.browserPid(), 'SIGKILL');
    await died;
    await loaded;
    expect(await report()).toMatchObject({ url: 'https://till.invalid/#/bills', outerWidth: 700, outerHeight: 400 });
    expect(titles()).toEqual(['Counter']);
  });

  test('a press on the close button is held, and granted later', async () => {
    const asked = once(window, 'closeRequest');
    type('wmctrl', '-c', 'Counter');
    await asked;
    expect(await report()).toMatchObject({ url: 'https://till.invalid/#/bills' });
    await window.close();
    await expect.poll(titles).toEqual(['']);
  });
});
