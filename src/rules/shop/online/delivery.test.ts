import { expect, test } from 'vitest';
import { noteWithDelivery, onlineOrderDelivery, readDelivery } from './delivery.ts';

const MAPS = 'https://www.google.com/maps/search/?q=1,2';

test('each part comes from the first record that has it, and a link only when it leads to the maps', () => {
  const cart = readDelivery({ addressLine: ' 7 Lake\nView ', landmark: null, mapsUrl: 'http://www.google.com/maps/1' });
  const detail = readDelivery({ addressLine: 'elsewhere', landmark: 'post office', mapsUrl: MAPS });
  expect(onlineOrderDelivery(null, cart, detail)).toEqual({
    addressLine: '7 Lake View',
    landmark: 'post office',
    mapsUrl: MAPS,
  });
  expect([readDelivery({ lat: 12, lng: 77 }), onlineOrderDelivery(null, null)]).toEqual([null, null]);
});

test.each([
  ['x'.repeat(480), 457],
  ['', 0],
])('a note of %i letters gives way to the address', (note, kept) => {
  const delivery = { addressLine: 'a'.repeat(28), landmark: '', mapsUrl: null }; // a line of 40
  const written = noteWithDelivery(note, delivery);
  expect(written).toBe(`${kept ? `${'x'.repeat(kept)} · ` : ''}Deliver to: ${'a'.repeat(28)}`);
  expect(noteWithDelivery(written, delivery)).toBe(written);
});
