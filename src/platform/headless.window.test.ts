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

test('a page has its storage before its first line, and sees the secure address of its own', async () => {
  window = await site.open();
  expect(window.url()).toBe(`${OUTER}/`);
  expect(await site.heard('ready')).toMatchObject({ stored: `old for ${OUTER}/`, url: 'https://till.invalid/' });
  expect(site.asked).toEqual([]); // nobody is asked about what the program opens itself
});

test('a call is answered, a value that would arrive bent is refused, and a read sees the write before it', async () => {
  site.act(window, 'add');
  expect(await site.heard('sum')).toBe(5);
  site.act(window, 'list'); // too long for the usual way
  expect(await site.heard('listed')).toEqual(['चाय 39998', 'चाय 39999']);
  site.act(window, 'misuse');
  expect(await site.heard('refusal')).toBe('not-serialisable');
  site.act(window, 'writeAndRead');
  expect(await site.heard('read')).toBe(`new for ${OUTER}/`);
});

test('an outside address is asked about and leaves the page untouched, as a link or as a window', async () => {
  const { born } = await report();
  site.act(window, 'away');
  site.act(window, 'openOutside');
  expect(await site.heard('opened')).toBe(true);
  await expect.poll(() => site.asked.length, PATIENCE).toBe(2);
  expect(site.asked.sort()).toEqual([`navigate https://elsewhere.example/ from ${OUTER}/`, 'open https://elsewhere.example/']);
  expect(await report()).toMatchObject({ born, url: 'https://till.invalid/' });
  await site.heard('lastWords'); // said when the page thought it was leaving
});

test('a wish to close is held, and a reload of the page is none', async () => {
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

// Pages are killed by their process, which only Linux lets a test find. The whole program's tests crash them on every system.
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
  await window.reload(); // it died with the other one
});

test('a receipt is drawn exactly as wide as the printer head', async () => {
  const receipt = await site.platform.printing.document('<!doctype html><p>Total 12.50</p>', 302, 30_000);
  const { width, rgba } = await receipt.capture({ top: 0, height: 60, dots: 576 });
  await receipt.close();
  expect([width, rgba.some((value) => value < 128)]).toEqual([576, true]);
});

test('closing lets the page say its last words, and the end of the last window is told', async () => {
  const { born } = await report();
  const allClosed = new Promise<void>((resolve) => site.platform.windows.onAllClosed(resolve));
  const last: unknown[] = [];
  site.platform.messages.receive('lastWords', (value) => last.push(value));
  await window.close();
  await allClosed;
  expect([last, window.gone, site.platform.windows.all()]).toEqual([[born], true, []]);
});
