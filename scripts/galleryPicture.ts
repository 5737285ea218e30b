// Takes a picture of the gallery and saves it in build/pictures: `npm run picture -- buttons ar 1024x700 long`. All words are
// optional and may come in any order. `press=Save` presses that button first, and `currency=KWD` is added to the address.

import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { findingsOn, openGallery, type View } from '../test/support/openGallery.ts';
import { root } from './packages.mjs';

const words = process.argv.slice(2);
const [, width = '1366', height = '768'] = words.map((word) => /^(\d+)x(\d+)$/.exec(word)).find((size) => size) ?? [];
const lang = words.find((word): word is NonNullable<View['lang']> => /^(en|hi|ar|ta)$/.test(word)) ?? 'en';
const long = words.includes('long');
const press = words.filter((word) => word.startsWith('press=')).map((word) => word.slice('press='.length));
const more = Object.fromEntries(words.map((word) => word.split('=', 2)).filter(([name, value]) => value && name !== 'press'));
const section = words.find((word) => !/^(en|hi|ar|ta|long|\d+x\d+|.*=.*)$/.test(word)) ?? '';

const folder = join(root, 'build/pictures');
mkdirSync(folder, { recursive: true });
const gallery = await openGallery();
const { page, complaints } = await gallery.show({ section, lang, long, more, width: Number(width), height: Number(height) });
for (const name of press) await page.getByRole('button', { name, exact: true }).first().click();
await page.evaluate(
  `Promise.all(document.getAnimations().filter((a) => a.effect.getComputedTiming().endTime < Infinity).map((a) => a.finished))`,
);
const path = join(
  folder,
  `${[section || 'all', lang, width, ...(long ? ['long'] : []), ...Object.values(more), ...press].join('-')}.png`,
);
await page.screenshot({ path, fullPage: press.length === 0 });
console.log([path, ...complaints, ...(await findingsOn(page))].join('\n'));
await gallery.close();
