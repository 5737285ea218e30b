import type { SalesRow } from '../../../rules/shop/shifts/shiftTakings.ts';

export const SALES_ROW_LABEL = Object.freeze({
  gross: 'shift.grossSalesLower',
  discount: 'shift.discounts',
  tax: 'shift.taxes',
  charges: 'shift.chargesAdjustments',
  refunds: 'shift.refunds',
  net: 'shift.netSalesLower',
} as const satisfies Record<SalesRow['kind'], string>);
