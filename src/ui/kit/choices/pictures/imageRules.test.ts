import { expect, test } from 'vitest';
import { base64ByteLength, compressionLadder, fitWithin, imageExtension } from './imageRules.ts';

const bytes = (text: string) => Uint8Array.from(text, (sign) => sign.charCodeAt(0));
const JPEG = bytes('\xff\xd8\xff\xe0');
const PNG = bytes('\x89PNG\r\n\x1a\n\0\0\0\r');
const WEBP = bytes('RIFF\x10\x20\0\0WEBP');

test.each([
  ['photo.JPG', JPEG, '.jpg'],
  ['photo.jpeg', JPEG, '.jpeg'],
  ['logo.v2.png', PNG, '.png'],
  ['tea.webp', WEBP, '.webp'],
  ['photo.jpg', PNG, null], // renamed, not converted
  ['photo.gif', bytes('GIF89a'), null],
  ['song.webp', bytes('RIFF\x10\x20\0\0WAVE'), null],
  ['photo.png', PNG.slice(0, 7), null],
  ['photo', JPEG, null],
  ['jpg', JPEG, '.jpg'],
  ['photo.constructor', JPEG, null],
])('the extension of the file %s is accepted only when it fits the content', (name, head, extension) => {
  expect(imageExtension(name, head)).toBe(extension);
});

test.each([
  [3000, 1000, { width: 1024, height: 341 }],
  [1024, 2048, { width: 512, height: 1024 }],
  [800, 600, { width: 800, height: 600 }],
  [9000, 2, { width: 1024, height: 1 }],
  [Number.NaN, 0, { width: 1, height: 1 }],
])('a picture of %i × %i is shrunk to fit', (width, height, fitted) => {
  expect(fitWithin(width, height, 1024)).toEqual(fitted);
});

test('a picture loses quality before it loses size, and is not shrunk below 200 pixels', () => {
  const sides = (start: number) => [...new Set(compressionLadder(start).map(({ side }) => side))];
  expect(sides(1024)).toEqual([1024, 819, 655, 524, 419, 335, 268, 214, 200]);
  expect(sides(150)).toEqual([150]);
  expect(
    compressionLadder(1024)
      .slice(0, 6)
      .map(({ quality }) => quality),
  ).toEqual([0.85, 0.75, 0.65, 0.55, 0.45, 0.85]);
});

test.each(['', 'a', 'ab', 'abc', 'abcd'])('the length of %j is known from its base64 text', (text) => {
  expect(base64ByteLength(`${btoa(text)}\n`)).toBe(text.length);
});
