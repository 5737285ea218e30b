import { expect, test } from 'vitest';
import { type QrStyle, qrSvg } from './qrSvg.ts';

const look: QrStyle = { fg: '#1d2321', bg: '#ffffff', dots: 'square', corners: 'square', logo: true };

test.each([
  { text: 'x'.repeat(14), size: 25, hole: 7, start: 9 },
  { text: 'x'.repeat(34), size: 33, hole: 7, start: 13 },
  { text: 'x'.repeat(44), size: 37, hole: 9, start: 14 },
])('the initials are in the middle of a QR code of $size squares', ({ text, size, hole, start }) => {
  const svg = qrSvg(text, look, 'GM');
  expect(svg).toContain(`viewBox="0 0 ${size + 6} ${size + 6}"`);
  const corner = (start + 3 - 0.4).toFixed(1);
  expect(svg).toContain(`<rect x="${corner}" y="${corner}" width="${(hole + 0.8).toFixed(1)}"`);
  const inHole = [...svg.matchAll(/<rect x="(\d+)" y="(\d+)" width="1\.02"/g)].filter((square) =>
    square.slice(1).every((place) => Number(place) >= start + 3 && Number(place) < start + 3 + hole),
  );
  expect(inHole).toEqual([]);
});

test('a text that is too long for a QR code is refused', () => {
  expect(() => qrSvg('x'.repeat(3_000), look, '')).toThrow();
});
