import { expect, test } from 'vitest';
import { readTimelineEntry } from './timelineEntry.ts';

test.each([
  [
    { orderNumber: ' A1 ', quantity: -2, netPrice: -20 },
    { kind: 'sale', quantity: 2, amount: 20, receiptNumber: 'A1' },
  ],
  [
    { orderNumber: 'A1', quantity: 1 },
    { kind: 'refund', quantity: 1 },
  ],
  [
    { type: 'Sales Return', quantity: -1 },
    { kind: 'refund', receiptNumber: null },
  ],
  [
    { reason: ' Count Fix ', quantity: -3, runningQty: '7' },
    { kind: 'countSet', reason: 'Count Fix', countedQuantity: 7 },
  ],
  [
    { type: 'Reduce Stock', quantity: 4, description: 'Broken' },
    { kind: 'stockReduced', quantity: 4, reason: 'Broken' },
  ],
  [
    { quantity: -0.0005, netPrice: 9 },
    { kind: 'stockReduced', quantity: 0.001, amount: 0 },
  ],
  [
    { type: 'Opening stock', quantity: 9, userName: 'N/A' },
    { kind: 'stockAdded', reason: 'Opening stock', createdBy: null },
  ],
])('the stock row %j is read as %j', (row, entry) => expect(readTimelineEntry(row)).toMatchObject(entry));
