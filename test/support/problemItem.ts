// A line of the sync problems list: a refused bill, unless the test says otherwise.

import type { ShownProblemsList } from '../../src/contracts/syncProblems.ts';

export type ShownItem = ShownProblemsList['items'][number];

export const problemItem = (fields: Partial<ShownItem> = {}): ShownItem => ({
  id: 1,
  entityType: 'Order',
  op: 'Create',
  entityUuid: `record ${fields.id ?? 1}`,
  label: 'Bill 1001',
  receiptNumber: null,
  amount: null,
  amountText: '',
  status: 'Conflict',
  state: 'rejected',
  text: 'Rejected by server: No',
  waitsFor: null,
  reason: null,
  alarm: false,
  canRetry: true,
  canDiscard: true,
  canUseExisting: false,
  problem: null,
  attempts: 1,
  refusals: 0,
  failures: 0,
  createdAt: 1000,
  updatedAt: 1000,
  createdAtText: '',
  ...fields,
});
