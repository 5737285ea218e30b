import { expect, test } from 'vitest';
import { noteWithDelivery, onlineOrderDelivery, readDelivery } from './delivery.ts';

const MAPS = 'https://www.google.com/maps/search/?q=1,2';

test('each part of a delivery address comes from the first record that has it, and only a link to the maps is kept', () => {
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
])('a note is cut to leave room for the address (%#)', (note, kept) => {
  const delivery = { addressLine: 'a'.repeat(28), landmark: '', mapsUrl: null }; // makes an address line of 40 characters
  const written = noteWithDelivery(note, delivery);
  expect(written).toBe(`${kept ? `${'x'.repeat(kept)} · ` : ''}Deliver to: ${'a'.repeat(28)}`);
  expect(noteWithDelivery(written, delivery)).toBe(written);
});
