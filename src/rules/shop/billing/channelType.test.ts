import { expect, it } from 'vitest';
import { noteOrderNoOf, onlineOrderIdOf } from '../online/onlineOrder.ts';
import { desktopChannelOf, isBillBodyRoute, withDesktopChannel } from './channelType.ts';

it.each([
  [null, 102],
  ['', 102],
  [101, 102],
  [2, 102],
  ['abc', 102],
  [4, 4],
  ['5', 5],
])('a bill with the channel %j gets the channel %s', (value, channel) => expect(desktopChannelOf(value)).toBe(channel));

it('the body of a bill is copied only when its channel must change', () => {
  const body = { channelType: 102 };
  expect(withDesktopChannel(body)).toBe(body);
  const old = { channelType: '102', note: 'x' };
  expect(withDesktopChannel(old)).toEqual({ channelType: 102, note: 'x' });
  expect(old.channelType).toBe('102');
  expect(withDesktopChannel({})).toEqual({ channelType: 102 });
  for (const other of [null, 'text', [1]]) expect(withDesktopChannel(other)).toBe(other);
});

it('the routes that carry a bill are recognised in any letter case', () => {
  expect(isBillBodyRoute('post', '/V3/Sales/Order/Create')).toBe(true);
  expect(isBillBodyRoute('GET', '/v3/Sales/Order/Create')).toBe(false);
});

it.each([
  ['12', 12],
  [12.5, null],
  [0, null],
  [-3, null],
  ['', null],
])('reads the online order id %j as %s', (onlineOrderId, id) => expect(onlineOrderIdOf({ onlineOrderId })).toBe(id));

it.each([
  ['Online #12 · Table 4', 12],
  ['  Online #12', 12],
  ['Online #12a', null],
  ['Online #0', null],
  ['for Online #12', null],
  ['Online #1234567890', null],
])('reads the order number of the note %j as %s', (note, number) => expect(noteOrderNoOf({ note })).toBe(number));
