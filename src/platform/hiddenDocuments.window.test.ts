import { existsSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Browser, startBrowser } from './browserProcess.ts';
import { prepareProfile } from './browserProfile.ts';
import { findBrowser } from './findBrowser.ts';
import { createHiddenDocuments, type HiddenDocuments, stepPx } from './hiddenDocuments.ts';
import type { HiddenDocument, Picture } from './types.ts';

// Real documents in a real browser; the policy in them is as strict as a receipt's.
const POLICY = "default-src 'none'; img-src app-img: data:; style-src 'unsafe-inline'";
const STRIPE_PX = 100;
const document = (stripes: number) =>
  `<!doctype html><meta http-equiv="content-security-policy" content="${POLICY}"><style>body{margin:0}div{height:${STRIPE_PX}px}
   div:nth-child(odd){background:#000}</style><script>document.title = 'ran'</script>${'<div></div>'.repeat(stripes)}`;

let folder: string;
let documents: HiddenDocuments;
const browsers: Browser[] = [];
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'hidden-'));
  documents = createHiddenDocuments({
    idleMs: 200,
    start: async () => {
      const profile = join(folder, 'profile');
      await prepareProfile(profile, () => {});
      const path = findBrowser(process.platform, existsSync)!;
      const browser = await startBrowser({ path, profile, crashDumps: join(folder, 'crash'), headless: true, log: () => {} });
      browsers.push(browser);
      return browser;
    },
    options: {
      log: () => {},
      outer: 'app://till',
      schemes: {
        'app-img': async () => {
          const body = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="50" height="20"/>');
          return { status: 200, headers: { 'content-type': 'image/svg+xml' }, body };
        },
      },
      rules: {
        request: (url) => ({ action: url.startsWith('app-img:') ? 'allow' : 'cancel' }),
        navigate: () => false,
        open: () => 'none',
        popup: () => {},
        download: () => null,
        downloaded: () => {},
      },
    },
  });
});
afterAll(async () => {
  await documents?.close();
  await rm(folder, { recursive: true, force: true });
});

const isBlack = ({ width, rgba }: Picture, x: number, y: number) => rgba[(y * width + x) * 4]! < 128;

test.each([
  [302, 576],
  [219, 384],
])('a receipt of %d px is drawn exactly %d dots wide, also when it is too long for one picture', async (widthPx, dots) => {
  const stripes = 90; // 9,000 px: more than one picture
  const receipt = await documents.document(document(stripes), widthPx, 30_000);
  const height = Number(await receipt.run('document.documentElement.scrollHeight', 20_000));
  expect([height, await receipt.run('document.title', 20_000)]).toEqual([stripes * STRIPE_PX, '']); // its script did not run
  const picture = await receipt.capture({ top: 0, height, dots });
  expect(picture.width).toBe(dots);
  expect(Math.abs(picture.height - (height * dots) / widthPx)).toBeLessThan(1);
  const middles = Array.from({ length: stripes }, (_, i) => Math.round(((i + 0.5) * STRIPE_PX * dots) / widthPx));
  expect(middles.map((y) => isBlack(picture, dots - 1, y))).toEqual(middles.map((_, i) => i % 2 === 0));
  await receipt.close();
});

test('a document shows only the pictures that the rules allow, and can become a PDF', async () => {
  const images = '<img id="a" src="app-img://logo"><img id="b" src="https://elsewhere.example/logo.png">';
  const page = await documents.document(`<!doctype html>${images}`, 302, 30_000);
  expect(await page.run('[a.naturalWidth, b.naturalWidth]', 20_000)).toEqual([50, 0]);
  await expect(page.run('new Promise(() => {})', 50)).rejects.toThrow('50 ms');
  const pdf = await page.pdf({ widthIn: 3.15, heightIn: 4, marginIn: 0 });
  expect(Buffer.from(pdf).toString('latin1', 0, 5)).toBe('%PDF-');
  await page.close();
  await page.close(); // a second time does no harm
});

test('a new document shows nothing of the one before, and two documents can be open at once', async () => {
  const open = (text: string) => documents.document(`<!doctype html><title>${text}</title><p>${text}`, 302, 30_000);
  const textOf = (page: HiddenDocument) => page.run('document.title + document.body.innerText', 20_000);
  const first = await open('Tea');
  await first.run('window.left = 1', 20_000);
  await first.close();
  const [second, third] = await Promise.all([open('Rice'), open('Milk')]);
  expect([await textOf(second), await textOf(third)]).toEqual(['RiceRice', 'MilkMilk']);
  expect([await second.run('window.left', 20_000), await third.run('window.left', 20_000)]).toEqual([undefined, undefined]);
  await Promise.all([second.close(), third.close()]);
});

test('a document can still be drawn after another one has opened over it', async () => {
  const receipt = await documents.document(document(1), 302, 30_000);
  const copy = await documents.document(document(1), 302, 30_000);
  await copy.run('new Promise((done) => setTimeout(done, 500))', 20_000); // by then the browser draws no covered windows
  expect(await receipt.capture({ top: 0, height: 10, dots: 576 })).toMatchObject({ width: 576 });
  await Promise.all([receipt.close(), copy.close()]);
});

test('the browser ends when nothing is printed for a while, and the next document starts a new one', async () => {
  await browsers.at(-1)!.exited;
  const before = browsers.length;
  const page = await documents.document(document(1), 302, 30_000);
  expect(browsers.length).toBe(before + 1);
  browsers.at(-1)!.kill();
  await expect(page.capture({ top: 0, height: 10, dots: 576 })).rejects.toThrow();
  await page.close();
  await (await documents.document(document(1), 302, 30_000)).close();
});

test('a long document is cut into pictures of whole dot rows', () => {
  for (const [widthPx, dots] of [
    [302, 576],
    [219, 384],
    [794, 2480],
    [302, 577],
  ] as const) {
    const rows = (stepPx(widthPx, dots) * dots) / widthPx;
    expect(Number.isInteger(rows) && rows > 10_000 && rows <= 14_000).toBe(true);
  }
});
