import { expect, test } from 'vitest';
import { readCharge, readDiningOption, readDiscount, readModifier, readTax } from './optionRecords.ts';

const SHOT = { uuid: 'shot', name: 'Shot', price: '25' };

test.each<[string, unknown, object]>([
  ['a tax of an older record', readTax({ approachType: 1, price: '12.5' }), { type: 1, percentage: 12.5 }],
  ['a tax whose rate nobody has said', readTax({ name: ' Cess ' }), { name: 'Cess', type: 0, percentage: null }],
  ['a discount that was ended', readDiscount({ serverId: '7', isActive: 0 }), { serverId: 7, isActive: false }],
  ['a charge by its percentage', readCharge({ id: 3, percentage: 5 }), { serverId: 3, value: 5, defaultAddToBill: false }],
  ['a charge that does not say what it is', readCharge({ value: 30 }), { type: 1, value: 30 }],
  ['a charge whose kind is no number', readCharge({ type: 'fixed', value: 30 }), { type: 1, value: 30 }],
  ['a charge that was never changed', readCharge({ createdDate: '2026-01-02' }), { changedDate: '2026-01-02' }],
  ['modifiers under their other name', readModifier({ item: [SHOT] }), { items: [{ uuid: 'shot', price: 25 }] }],
  ['a group without a list', readModifier({ name: 'Extras' }), { items: null }],
  ['a way to dine', readDiningOption({ diningOptionid: 2, id: 9, name: 'Takeaway' }), { id: 2, name: 'Takeaway' }],
])('%s is read', (_, option, read) => expect(option).toMatchObject(read));
