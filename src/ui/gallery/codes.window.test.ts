import { BarcodeFormat } from '@zxing/library';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';
import { readCode } from '../../../test/support/readCode.ts';
import { QR_BACKGROUNDS, QR_COLOURS, QR_CORNER_STYLES, QR_DOT_STYLES } from '../../rules/shop/online/store/qrDesign.ts';
import { type QrStyle, qrSvg, svgDataUrl } from '../kit/codes/qrSvg.ts';

let gallery: GalleryBrowser;
let page: Page;

beforeAll(async () => {
  gallery = await openGallery();
  ({ page } = await gallery.show({ section: 'data' }));
});
afterAll(() => gallery?.close());

const WIDTH = 480;

/**
 * The brightness of the pictures' pixels, one byte each. All are drawn in one call, because each call to the page takes longer than drawing
 * a code.
 */
async function lightOf(addresses: readonly string[], width = WIDTH): Promise<Uint8ClampedArray[]> {
  const drawn: string[] = await page.evaluate(`Promise.all(${JSON.stringify(addresses)}.map(async (address) => {
    const image = new Image();
    image.src = address;
    await image.decode();
    const size = [0, 0, ${width}, Math.round((${width} * image.naturalHeight) / image.naturalWidth)];
    const canvas = new OffscreenCanvas(size[2], size[3]).getContext('2d');
    canvas.filter = 'grayscale(1)';
    canvas.drawImage(image, ...size);
    const bytes = canvas.getImageData(...size).data.filter((_, at) => at % 4 === 0);
    return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
  }))`);
  return drawn.map((light) => new Uint8ClampedArray(Buffer.from(light, 'base64')));
}

/** What a scanner reads off the picture. */
async function readOff(address: string, format = BarcodeFormat.QR_CODE): Promise<string> {
  const [light = new Uint8ClampedArray()] = await lightOf([address]);
  return readCode(light, WIDTH, format);
}

const STORE = 'https://shop.example/green-mill?src=qr';
const looks: QrStyle[] = [
  { dots: 'square', corners: 'rounded', logo: false },
  { dots: 'rounded', corners: 'circle', logo: false },
  { dots: 'dots', corners: 'square', logo: false },
  { dots: 'square', corners: 'circle', logo: true },
  { dots: 'rounded', corners: 'square', logo: true },
  { dots: 'dots', corners: 'rounded', logo: true },
].map((shapes) => ({ ...shapes, fg: '#c2410c', bg: '#fffdf6' }) as QrStyle); // the palest colours that a shop can choose

test.each(looks)('a QR code can be read: $dots, $corners, initials $logo', async (look) => {
  expect(await readOff(svgDataUrl(qrSvg(STORE, look, 'A&')))).toBe(STORE);
});

const SMALL = 228; // six pixels a square, as a phone sees a poster from some way off

test('a small QR code can be read in every shape and colour that a shop can choose', async () => {
  const colours = QR_COLOURS.flatMap((fg) => QR_BACKGROUNDS.map((bg) => ({ fg, bg })));
  const shapes = QR_DOT_STYLES.flatMap((dots) =>
    QR_CORNER_STYLES.flatMap((corners) => [true, false].map((logo) => ({ dots, corners, logo }))),
  );
  const all = shapes.map((shape, at): QrStyle => ({ ...shape, ...colours[at % colours.length]! })); // all combinations take half a minute
  const drawn = await lightOf(
    all.map((look) => svgDataUrl(qrSvg(STORE, look, 'GM'))),
    SMALL,
  );
  expect(all.filter((_, at) => readCode(drawn[at]!, SMALL) !== STORE)).toEqual([]);
});

test('a QR code with a long Tamil text can be read', async () => {
  const text = 'பசுமை மளிகை · '.repeat(8);
  expect(await readOff(svgDataUrl(qrSvg(text, looks[0]!, '')))).toBe(text);
});

test('barcodes can be read on a page from right to left', async () => {
  const { page: arabic } = await gallery.show({ section: 'data', lang: 'ar' });
  const labels = arabic.locator('.label:has(svg.barcode)');
  const scan = async (at: number, format: BarcodeFormat) =>
    readOff(`data:image/png;base64,${(await labels.nth(at).screenshot()).toString('base64')}`, format);
  expect(await scan(0, BarcodeFormat.CODE_128)).toBe('GM-10494');
  expect(await scan(1, BarcodeFormat.EAN_13)).toBe('8901234500118');
  await arabic.close();
});
