import { BarcodeFormat } from '@zxing/library';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';
import { readCode } from '../../../test/support/readCode.ts';
import { type QrStyle, qrSvg, svgDataUrl } from '../kit/codes/qrSvg.ts';

let gallery: GalleryBrowser;
let page: Page;

beforeAll(async () => {
  gallery = await openGallery();
  ({ page } = await gallery.show({ section: 'data' }));
});
afterAll(() => gallery?.close());

const WIDTH = 480;

/** What a scanner reads off the picture. */
async function readOff(address: string, format = BarcodeFormat.QR_CODE): Promise<string> {
  const grey: string = await page.evaluate(`(async () => {
    const image = new Image();
    image.src = ${JSON.stringify(address)};
    await image.decode();
    const size = [0, 0, ${WIDTH}, Math.round((${WIDTH} * image.naturalHeight) / image.naturalWidth)];
    const canvas = new OffscreenCanvas(size[2], size[3]).getContext('2d');
    canvas.filter = 'grayscale(1)';
    canvas.drawImage(image, ...size);
    return canvas.getImageData(...size).data.reduce((all, value, at) => (at % 4 ? all : all + String.fromCharCode(value)), '');
  })()`);
  return readCode(
    Uint8ClampedArray.from(grey, (sign) => sign.charCodeAt(0)),
    WIDTH,
    format,
  );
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

test('a long text in letters of another script can be read', async () => {
  const text = 'பசுமை மளிகை · '.repeat(8);
  expect(await readOff(svgDataUrl(qrSvg(text, looks[0]!, '')))).toBe(text);
});

test('barcodes can be read, on a page from right to left too', async () => {
  const { page: arabic } = await gallery.show({ section: 'data', lang: 'ar' });
  const labels = arabic.locator('.label:has(svg.barcode)');
  const scan = async (at: number, format: BarcodeFormat) =>
    readOff(`data:image/png;base64,${(await labels.nth(at).screenshot()).toString('base64')}`, format);
  expect(await scan(0, BarcodeFormat.CODE_128)).toBe('GM-10494');
  expect(await scan(1, BarcodeFormat.EAN_13)).toBe('8901234500118');
  await arabic.close();
});
