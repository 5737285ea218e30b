import { expect, test } from 'vitest';
import { htmlFits, MAX_HTML_BYTES, pdfFileName, pdfOptions, printDocument } from './receiptDocument.ts';

const count = (text: string, part: string) => text.split(part).length - 1;

test('the document contains its content policy, the cleaned receipt and the blank end lines', () => {
  const page = printDocument('<p onclick=x>Tea</p>', { paper: '58mm', title: 'A & B', endLines: 7, zoom: 0.6667 });
  expect(page).toMatch(
    /^<!DOCTYPE html><html><head><meta charset="utf-8"><meta http-equiv="Content-Security-Policy" content="default-src &#39;none&#39;/,
  );
  expect(page).toContain('<title>A &amp; B</title>');
  expect(page).toContain('.dsk-fit{zoom:0.6667}');
  expect(page).toMatch(
    /<body><div class="dsk-fit"><p>Tea<\/p><\/div>(<div class="receipt-end-line">&nbsp;<\/div>){5}<\/body><\/html>$/,
  );
});

test('a receipt is shrunk when it is too wide, but never enlarged', () => {
  for (const zoom of [undefined, 1, 0, 1.2, Number.NaN])
    expect(printDocument('x', { ...(zoom !== undefined && { zoom }) })).not.toContain('dsk-fit');
  const lines = [2.9, -1, Number.NaN].map((endLines) =>
    count(printDocument('x', { endLines }), '<div class="receipt-end-line">'),
  );
  expect(lines).toEqual([2, 0, 0]);
  expect(printDocument('x')).toContain('<title>Receipt</title>');
});

test('the size limit of receipt markup counts bytes, not characters', () => {
  const largest = 'ா'.repeat(MAX_HTML_BYTES / 3);
  expect([htmlFits(largest), htmlFits(`${largest}a`), htmlFits(''), htmlFits(null), htmlFits(['a'])]).toEqual([
    true,
    false,
    false,
    false,
    false,
  ]);
});

test.each([
  ['58mm', 0, { widthIn: 2.283, heightIn: 11.852, marginIn: 0 }],
  ['80mm', 340, { widthIn: 3.15, heightIn: 3.937, marginIn: 0 }],
  ['80mm', 8000, { widthIn: 3.15, heightIn: 42.651, marginIn: 0 }], // two pages of 1.08 m, neither of them half empty
  ['A4', 9000, { widthIn: 8.268, heightIn: 11.693, marginIn: 0.394 }],
] as const)('a PDF on %s has the right page size for a receipt of %d px', (paper, height, page) => {
  expect(pdfOptions(paper, height)).toEqual(page);
});

test.each([
  [null, 'Receipt.pdf'],
  [' .. . ', 'Receipt.pdf'],
  ['Bill #12/a…b', 'Bill 12ab.pdf'],
  ['..\\..\\windows\\a...b', 'windowsa.b.pdf'],
  ['x'.repeat(100), `${'x'.repeat(60)}.pdf`],
])('the PDF of %j is named %s', (name, file) => {
  expect(pdfFileName(name)).toBe(file);
});

test('a file name with a hundred thousand blanks is cleaned quickly', () => {
  const began = performance.now();
  expect(pdfFileName(`a${' '.repeat(100_000)}b`)).toBe('a.pdf');
  expect(performance.now() - began).toBeLessThan(2000); // trimming the whole text takes many seconds
});
