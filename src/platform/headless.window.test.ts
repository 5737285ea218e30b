import { afterAll, beforeAll, expect, test } from 'vitest';
import type { PageWindow } from './index.ts';
import { killPages, OUTER, once, openTestSite, PATIENCE, type TestSite } from './testSite.ts';

// One browser without a screen, one window, and each test goes on where the one before has left it.
let site: TestSite;
let window: PageWindow;

beforeAll(async () => {
  process.env.ZELMAR_HEADLESS = '1';
  site = await openTestSite();
});
afterAll(() => site?.platform.close());

const report = () => {
  site.act(window, 'report');
  return site.heard('report') as Promise<{ born: number; url: string }>;
};

test('a page has its storage before its first line runs, and sees its own https address', async () => {
  window = await site.open();
  expect(window.url()).toBe(`${OUTER}/`);
  expect(await site.heard('ready')).toMatchObject({ stored: `old for ${OUTER}/`, url: 'https://till.invalid/' });
  expect(site.asked).toEqual([]); // the program's own windows are opened without asking the rules
});

test('a page’s call is answered, a value that JSON would change is refused, and a read sees the write before it', async () => {
  site.act(window, 'add');
  expect(await site.heard('sum')).toBe(5);
  site.act(window, 'list'); // too long for a single message
  expect(await site.heard('listed')).toEqual(['चाय 39998', 'चाय 39999']);
  site.act(window, 'misuse');
  expect(await site.heard('refusal')).toBe('not-serialisable');
  site.act(window, 'writeAndRead');
  expect(await site.heard('read')).toBe(`new for ${OUTER}/`);
});

test('a link or a new window to an outside address is only reported, and the page stays as it is', async () => {
  const { born } = await report();
  site.act(window, 'away');
  site.act(window, 'openOutside');
  expect(await site.heard('opened')).toBe(true);
  await expect.poll(() => site.asked.length, PATIENCE).toBe(2);
  expect(site.asked.sort()).toEqual([`navigate https://elsewhere.example/ from ${OUTER}/`, 'open https://elsewhere.example/']);
  expect(await report()).toMatchObject({ born, url: 'https://till.invalid/' });
  await site.heard('lastWords'); // the page sent this when it believed it was being left
});

test('closing the window only asks the program, and a reload of the page does not count as closing', async () => {
  const { born } = await report();
  let wishes = 0;
  window.on('closeRequest', () => {
    wishes += 1;
  });
  site.act(window, 'close');
  await expect.poll(() => wishes, PATIENCE).toBe(1);
  expect((await report()).born).toBe(born);

  const loaded = once(window, 'loaded');
  site.act(window, 'reload');
  await loaded;
  expect((await report()).born).not.toBe(born);
  expect([wishes, window.gone]).toEqual([1, false]);
});

// The tests crash a page by killing its process, which can only be found on Linux. The end-to-end tests crash pages on every
// system.
const killing = test.skipIf(process.platform !== 'linux');

killing('a page that dies or gets stuck is told of, and a reload brings it back with everything in place', async () => {
  const crashed = once(window, 'crashed');
  killPages(site.browserPid());
  await crashed;
  await window.reload();
  site.act(window, 'loop');
  await window.reload();
  site.act(window, 'add');
  expect(await site.heard('sum')).toBe(5);
});

killing.each(['/', '/page.js'])('a page that dies while its window opens, at %s, is there to be loaded again', async (path) => {
  site.dieAt(path);
  const opened = await site.open();
  expect([opened.gone, opened.dead]).toEqual([false, true]);
  await opened.reload();
  expect([opened.dead, opened.url()]).toEqual([false, `${OUTER}/`]);
  await opened.close();
  await window.reload(); // both pages shared a process, so this one crashed too
});

test('a receipt is drawn exactly as wide as the printer head', async () => {
  const receipt = await site.platform.printing.document('<!doctype html><p>Total 12.50</p>', 302, 30_000);
  const { width, rgba } = await receipt.capture({ top: 0, height: 60, dots: 576 });
  await receipt.close();
  expect([width, rgba.some((value) => value < 128)]).toEqual([576, true]);
});

test('a closing page can still send a message, and the end of the last window is reported', async () => {
  const { born } = await report();
  const allClosed = new Promise<void>((resolve) => site.platform.windows.onAllClosed(resolve));
  const last: unknown[] = [];
  site.platform.messages.receive('lastWords', (value) => last.push(value));
  await window.close();
  await allClosed;
  expect([last, window.gone, site.platform.windows.all()]).toEqual([[born], true, []]);
});
