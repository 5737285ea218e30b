// Draws receipts to look at, all of them or those that words select: `npm run papers -- standard ta 58mm everything`. Rolls are
// drawn as a thermal printer prints them, dot by dot, with those of one language side by side. A4 receipts, and with the word
// `driver` rolls too, are saved as the PDF that a printer's driver gets. Everything goes to build/pictures/papers.

import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { crc32, deflateSync } from 'node:zlib';
import type { MonoImage } from '../src/core/printing/escPos/raster.ts';
import { openPaperBrowser } from '../test/support/papers/paperBrowser.ts';
import { openPaperShop, PAPERS, printWindowHtml, TEMPLATES } from '../test/support/papers/papers.ts';
import { SALE_KINDS } from '../test/support/papers/sales.ts';
import { type PaperLanguage, SHOP_TEXTS } from '../test/support/papers/shopTexts.ts';
import { root } from './packages.mjs';

const GAP = 32; // dots of grey between two receipts
const LANGUAGES = Object.keys(SHOP_TEXTS) as PaperLanguage[];

const words = process.argv.slice(2);
const asked = <Word extends string>(all: readonly Word[]) => {
  const chosen = all.filter((word) => words.includes(word));
  return chosen.length > 0 ? chosen : all;
};

function chunk(type: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(type), data]);
  const framed = Buffer.alloc(body.length + 8);
  framed.writeUInt32BE(data.length, 0);
  body.copy(framed, 4);
  framed.writeUInt32BE(crc32(body), body.length + 4);
  return framed;
}

/** One byte for each dot: black, white, or the grey between the receipts. */
function sideBySide(images: readonly MonoImage[]): Buffer {
  const width = images.reduce((sum, image) => sum + image.width + GAP, GAP);
  const height = Math.max(...images.map((image) => image.height)) + 2 * GAP;
  const rows = Buffer.alloc(height * (width + 1), 2);
  for (let y = 0; y < height; y += 1) rows[y * (width + 1)] = 0;
  let left = GAP;
  for (const image of images) {
    for (let y = 0; y < image.height; y += 1) {
      const row = (y + GAP) * (width + 1) + 1 + left;
      for (let x = 0; x < image.width; x += 1) {
        const isBlack = (image.data[y * image.bytesPerRow + (x >> 3)] ?? 0) & (0x80 >> (x & 7));
        rows[row + x] = isBlack ? 0 : 1;
      }
    }
    left += image.width + GAP;
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 3], 8); // eight bits for each dot, with a table of colours
  const colours = Uint8Array.of(0, 0, 0, 255, 255, 255, 200, 208, 214);
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('PLTE', colours),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

const folder = join(root, 'build/pictures/papers');
mkdirSync(folder, { recursive: true });
const browser = await openPaperBrowser();
for (const lang of asked(LANGUAGES)) {
  const shop = await openPaperShop(lang);
  for (const template of asked(TEMPLATES)) {
    for (const paper of asked(PAPERS)) {
      const drawn = asked(SALE_KINDS).map((kind) => ({
        name: [template, paper, lang, kind].join('-'),
        markup: printWindowHtml(shop.draw({ kind, template, paper }), paper),
      }));
      if (paper === 'A4' || words.includes('driver')) {
        for (const { name, markup } of drawn) writeFileSync(join(folder, `${name}.pdf`), await browser.pdf(markup, paper));
      } else {
        const images: MonoImage[] = [];
        for (const { markup } of drawn) images.push(await browser.dots(markup, paper));
        writeFileSync(join(folder, `${template}-${paper}-${lang}.png`), sideBySide(images));
      }
    }
  }
}
await browser.close();
console.log(folder);
