import { expect, test } from 'vitest';
import { readAddedMenu } from './addedMenu.ts';

test('an item that was refused for its missing barcode is reported only once', () => {
  const answer = {
    errors: ['"Tea": Barcode is required', '"Tea": Price not found', '"Bun": Barcode is required'],
    codeRefused: [
      { name: 'Tea', reason: 'barcodeRequired' },
      { name: 'Bun', reason: 'other' },
    ],
  };
  const { errors, codeRefused } = readAddedMenu(answer);
  expect(codeRefused).toEqual([{ name: 'Tea', reason: 'barcodeRequired' }]);
  expect(errors).toEqual(answer.errors.slice(1));
});
