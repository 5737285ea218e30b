import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { openScreen, type Screen } from '../../scripts/screen.ts';
import type { PageWindow, PrintPopup, Rules } from './index.ts';
import type { Client, Session } from './pipeClient.ts';
import { killPages, OUTER, once, openTestSite, PATIENCE, type TestSite } from './testSite.ts';

const missing = ['Xvfb', 'openbox', 'wmctrl', 'xdotool'].filter((program) => !existsSync(`/usr/bin/${program}`));
if (missing.length > 0) console.warn(`No window was tested on a real screen: ${missing.join(', ')} is not installed here.`);

// A shop's browser may be years older than the one here. The installed package of protocol types is as old as the oldest browser
// that we support, so a command that it doesn't list fails in these tests.
vi.mock(import('./pipeClient.ts'), async (original) => {
  const module = await original();
  const known = new Set<string>();
  for (const part of ['browser', 'js']) {
    const file = new URL(`../../node_modules/devtools-protocol/json/${part}_protocol.json`, import.meta.url);
    for (const { domain, commands = [] } of JSON.parse(readFileSync(file, 'utf8')).domains)
      for (const { name } of commands) known.add(`${domain}.${name}`);
  }
  const aged = <S extends Session>(session: S): S => ({
    ...session,
    send: (command, ...params) =>
      known.has(command) ? session.send(command, ...params) : Promise.reject(new Error(`'${command}' wasn't found`)),
  });
  const createPipeClient: typeof module.createPipeClient = (...wire) => {
    const client = module.createPipeClient(...wire);
    return aged<Client>({ ...client, session: (id) => aged(client.session(id)) });
  };
  return { ...module, createPipeClient };
});

// Tests what only a real window under a window manager has: a frame, a close button, focus and real keys.
describe.skipIf(missing.length > 0)('on a screen', () => {
  let screen: Screen;
  let site: TestSite;
  let window: PageWindow;
  let folder: string;
  const shortcuts: string[] = [];
  const popups: PrintPopup[] = [];
  const ends: Parameters<Rules['downloaded']>[] = [];

  beforeAll(async () => {
    screen = await openScreen();
    process.env.DISPLAY = screen.display;
    delete process.env.ZELMAR_HEADLESS;
    folder = await mkdtemp(join(tmpdir(), 'screen-'));
    process.env.ZELMAR_DEVTOOLS_PORT = '0'; // makes the program use its own Save box, which tests can fill in
    const run = (keys: string) => () => shortcuts.push(keys);
    const rules: Partial<Rules> = {
      open: (url) => (url === 'about:blank' ? 'print' : 'none'),
      popup: (popup) => popups.push(popup),
      download: ({ name, mime }) => ({ title: `Save ${mime}`, defaultPath: join(folder, name), filters: [] }),
      downloaded: (...end) => ends.push(end),
    };
    const keys = [
      { code: 'KeyJ', ctrl: true, run: run('Ctrl+J') },
      { code: 'F9', pageFirst: true, run: run('F9') },
    ];
    site = await openTestSite(rules, { shortcuts: keys });
    window = await site.open({ url: `${OUTER}/#/bills`, minWidth: 700, minHeight: 400 });
  });
  afterAll(async () => {
    await site?.platform.close();
    await screen?.close();
    await rm(folder, { recursive: true, force: true });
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
    await expect.poll(report, PATIENCE).toMatchObject({ outerWidth: 900, innerWidth: 900, outerHeight: 500, innerHeight: 500 });
    await expect.poll(() => site.platform.windows.focused(), PATIENCE).toBe(window);
    expect(titles()).toEqual(['Counter']);
  });

  test('keys type text and run our shortcuts, but no shortcut of the browser', async () => {
    type('xdotool', 'type', '8901234567894');
    type('xdotool', 'key', 'ctrl+n', 'ctrl+t', 'ctrl+shift+n', 'ctrl+p', 'ctrl+w', 'F12', 'ctrl+shift+i', 'F5', 'ctrl+j');
    await expect.poll(() => shortcuts, PATIENCE).toEqual(['Ctrl+J']);
    expect(await report()).toMatchObject({ text: '8901234567894' });
    expect(titles()).toEqual(['Counter']);
  });

  test('a shortcut key that the page uses itself is left to the page', async () => {
    shortcuts.length = 0;
    type('xdotool', 'key', 'F9');
    await expect.poll(() => shortcuts, PATIENCE).toEqual(['F9']);
    site.act(window, 'takeF9');
    await report();
    type('xdotool', 'key', 'F9', 'ctrl+j');
    await expect.poll(() => shortcuts, PATIENCE).toEqual(['F9', 'Ctrl+J']);
  });

  const DEAF_MS = 800; // a new box ignores keys for a little less
  /** Presses Enter again, as a person would, until there is an answer. */
  const enterOr = <T>(answer: T): T => {
    if (answer == null) type('xdotool', 'key', 'Return');
    return answer;
  };
  const scan = () => type('xdotool', 'type', '--delay', '5', '8901234567894\n');
  const question = { type: 'question', message: 'Print again?', buttons: ['Yes', 'Later'], cancelId: 1 } as const;

  test('a box without a parent window is a strip, which takes no scanner keys and is answered only by a click', async () => {
    site.act(window, 'clear');
    let answer: number | null = null;
    site.platform.dialogs.box(null, { ...question, buttons: [...question.buttons] }).then((button) => {
      answer = button;
    });
    await sleep(100);
    scan();
    await expect.poll(report, PATIENCE).toMatchObject({ text: '8901234567894' });
    expect([answer, titles()]).toEqual([null, ['Counter']]);
    const { screenX, screenY, innerWidth } = (await report()) as Record<string, number>;
    type('xdotool', 'mousemove', `${screenX! + innerWidth! - 60}`, `${screenY! + 30}`, 'click', '1');
    await expect.poll(() => answer, PATIENCE).toBe(1);
  });

  test('a box ignores a barcode scan that arrives as it opens, and is answered by a later key press', async () => {
    site.act(window, 'clear');
    let answer: number | null = null;
    site.platform.dialogs.box(window, { ...question, title: 'Printer', buttons: [...question.buttons] }).then((button) => {
      answer = button;
    });
    await expect.poll(titles, PATIENCE).toContain('Printer');
    scan();
    await sleep(DEAF_MS);
    expect(answer).toBe(null);
    await expect.poll(() => enterOr(answer), PATIENCE).toBe(0);
    await expect.poll(titles, PATIENCE).toEqual(['Counter']);
    expect(await report()).toMatchObject({ text: '' });
  });

  test('a download lands whole where the Save box says', async () => {
    site.act(window, 'download');
    await expect.poll(titles, PATIENCE).toContain('Save text/csv');
    const target = join(folder, 'bills.csv');
    await expect.poll(() => enterOr(ends[0]), PATIENCE).toEqual(['completed', target]);
    expect(await readFile(target, 'utf8')).toBe('a,b');
  });

  test('a print pop-up is left to the program to print, and takes neither the focus nor a window', async () => {
    site.act(window, 'printReceipt');
    await expect.poll(() => popups.length, PATIENCE).toBe(1);
    const hook = `new Promise((done) => { window.print = () => done(document.title + ': ' + document.body.innerText); })`;
    expect(await popups[0]!.run(hook, 20_000)).toBe('Receipt: Total 12.50');
    popups[0]!.destroy();
    expect([titles(), site.platform.windows.focused()]).toEqual([['Counter'], window]);
  });

  test('zooming in stops while the page is still usable', async () => {
    type('xdotool', 'key', '--delay', '150', ...Array(12).fill('ctrl+plus')); // at a person's speed, which the page can follow
    await expect.poll(report, PATIENCE).toMatchObject({ innerWidth: 450 });
    type('xdotool', 'key', 'ctrl+0');
    await expect.poll(report, PATIENCE).toMatchObject({ innerWidth: 900 });
  });

  test('a window that is made too small goes back to its minimum size', async () => {
    type('wmctrl', '-r', 'Counter', '-e', '0,50,60,300,200');
    await expect.poll(report, PATIENCE).toMatchObject({ outerWidth: 700, outerHeight: 400 });
  });

  test('a minimised window comes back with the focus', async () => {
    type('xdotool', 'getactivewindow', 'windowsize', '800', '450', 'windowminimize');
    await expect.poll(() => site.platform.windows.focused(), PATIENCE).toBe(null);
    await sleep(500); // time for the new size to be stored
    await window.show();
    await expect.poll(() => site.platform.windows.focused(), PATIENCE).toBe(window);
    await sleep(500); // a restored window changes its size, which is stored a moment later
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
    await expect.poll(report, PATIENCE).toMatchObject({ url: 'https://till.invalid/#/bills', outerWidth: 800, outerHeight: 450 });
    expect(titles()).toEqual(['Counter']);
  });

  test('the close button only asks the program, which can close the window later', async () => {
    const asked = once(window, 'closeRequest');
    type('wmctrl', '-c', 'Counter');
    await asked;
    expect(await report()).toMatchObject({ url: 'https://till.invalid/#/bills' });
    await window.close();
    await expect.poll(titles, PATIENCE).toEqual(['']);
  });
});
